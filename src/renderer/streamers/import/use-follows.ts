import { useEffect, useState } from 'react';
import type { FollowedChannels } from '../../../shared/live/followed-channels.ts';

const FAILED: FollowedChannels = { ok: false, reason: 'failed' };

/** Whom the user follows on Twitch, asked for once it is wanted; null until the answer is there. */
export function useFollows(isWanted: boolean) {
  const [follows, setFollows] = useState<FollowedChannels | null>(null);
  useEffect(() => {
    if (!isWanted || follows) return;
    let isLate = false;
    strovia
      .twitchFollows()
      .catch(() => FAILED)
      .then((answer) => {
        if (!isLate) setFollows(answer);
      });
    return () => {
      isLate = true;
    };
  }, [isWanted, follows]);
  return { follows, askAgain: () => setFollows(null) };
}

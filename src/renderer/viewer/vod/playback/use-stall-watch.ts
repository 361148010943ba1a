import { useEffect } from 'react';
import { useTakingLong } from '../../../frame/tools-wait.ts';
import { useStore } from '../../../stores/store.ts';
import type { VodPlayer } from './vod-player.ts';

const GIVE_UP_MS = 60_000;
/** At the end of a VOD that still grows there is nothing to load yet. */
const GROWING_END = 25;

/** Gives up on a VOD that shows nothing for a minute; answers whether it takes long already. */
export function useStallWatch(player: VodPlayer, growing: boolean): boolean {
  const { isLoading, failure, duration } = useStore(player.state);
  const time = useStore(player.time);
  const isAtEnd = growing && time > 0 && duration - time < GROWING_END;
  const isStalled = isLoading && !failure && !isAtEnd;
  const isLost = useTakingLong(isStalled, GIVE_UP_MS);
  useEffect(() => {
    if (isLost) player.fail({ cause: 'timeout' });
  }, [isLost, player]);
  return useTakingLong(isStalled);
}

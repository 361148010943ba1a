import type { LiveStatus } from '../../../shared/live/live-status.ts';
import { accountsNow } from '../../accounts/accounts-store.ts';
import { canBeChecked, learnStatus } from './known-status.ts';
import { noteAnswer } from './live-checks.ts';
import { lookUp } from './look-up.ts';

/** Looks one streamer up at once; null where nobody could tell. */
export async function checkLiveNow(streamerId: string): Promise<LiveStatus | null> {
  const streamer = accountsNow().streamers.find(({ id }) => id === streamerId);
  if (!streamer || !canBeChecked(streamer)) return null;
  let known: LiveStatus | null = null;
  await lookUp([streamer], {
    found: (found, status) => {
      known = learnStatus(found, status);
      noteAnswer();
    },
    failed: (_, error) => console.warn(`[live] checking ${streamer.channel} now:`, error),
  });
  return known;
}

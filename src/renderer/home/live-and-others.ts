import type { Streamer } from '../../shared/accounts/accounts-document.ts';
import { type Known, sortStreamers } from '../streamers/sort-streamers.ts';

/** Who is live, most viewers first, and the others, who was live last first. */
export function liveAndOthers(streamers: readonly Streamer[], known: Known, language: string) {
  const { favourites, live, offline, unchecked } = sortStreamers(streamers, known, 'viewers', language);
  const viewers = ({ id }: Streamer) => known.status?.[id]?.viewers ?? -1;
  return {
    live: [...favourites, ...live].sort((one, other) => viewers(other) - viewers(one)),
    others: [...offline, ...unchecked],
    /** Until then nobody may call the others offline. */
    areKnown: known.check.ready && !known.check.offline && unchecked.length === 0,
  };
}

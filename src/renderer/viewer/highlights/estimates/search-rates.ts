import type { DoneState } from '../../../../shared/highlights/highlights-state.ts';
import type { SearchRun } from './time-left.ts';

/** What a search teaches for the next estimate; null where it teaches nothing. */

const SEEN_FROM_START = 0.05;
const LEAST_SECONDS = 60;

const known = (rate: number) => (Number.isFinite(rate) && rate > 0 ? rate : null);

/** Seconds for an hour of the VOD, by a run that this page has seen from its beginning. */
export function findingRate(run: SearchRun | null, end: number, duration: number): number | null {
  if (!run || run.progress > SEEN_FROM_START || duration < LEAST_SECONDS) return null;
  return known((end - run.at) / 1000 / (duration / 3600));
}

/** Seconds for a caption. */
export const captionRate = (waited: DoneState['waited']): number | null =>
  waited && waited.ready > 0 ? known(waited.ms / 1000 / waited.ready) : null;

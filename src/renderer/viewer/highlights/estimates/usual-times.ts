import { clamp } from '../../../../shared/clamp.ts';
import { CAPTIONS_WAIT_MOST_MS, CAPTIONS_WAITED } from '../../../../shared/highlights/limits.ts';
import { learnedRate } from './learned-rates.ts';

/** How long a search usually takes: as it was learned here, or as it goes on most computers. All in seconds. */

const FINDING_PER_HOUR = 150;
const FINDING_LEAST = 30;
const PER_CAPTION = 4;
/** So many times the usual is slow. */
const SLOW = 2;
const EXPECTED_PER_HOUR = 8;
export const CAPTIONS_MOST = CAPTIONS_WAIT_MOST_MS / 1000;

export const usualFinding = (duration: number, rates: readonly number[]) =>
  Math.max(FINDING_LEAST, (Math.max(0, duration) / 3600) * (learnedRate(rates) ?? FINDING_PER_HOUR));

export const findsSlowly = (rates: readonly number[]) => (learnedRate(rates) ?? 0) > SLOW * FINDING_PER_HOUR;

export const usualCaption = (rates: readonly number[]) => learnedRate(rates) ?? PER_CAPTION;

export const isSlowCaption = (seconds: number) => seconds > SLOW * PER_CAPTION;

/** How many highlights a VOD is likely to have. */
const expectedHighlights = (duration: number) =>
  clamp(Math.round((Math.max(0, duration) / 3600) * EXPECTED_PER_HOUR), 1, CAPTIONS_WAITED);

/** For all the captions that a list waits for. */
export const usualCaptions = (duration: number, rates: readonly number[]) =>
  Math.min(CAPTIONS_MOST, expectedHighlights(duration) * usualCaption(rates));

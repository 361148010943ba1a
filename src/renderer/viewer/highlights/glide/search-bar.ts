import { clamp } from '../../../../shared/clamp.ts';
import type { CaptionsWaited } from '../../../../shared/highlights/highlights-state.ts';
import { PIECE_SECONDS } from '../../../../shared/highlights/limits.ts';
import { clamp01, findingProgress } from '../../../../shared/highlights/progress.ts';
import type { LearnedRates } from '../estimates/learned-rates.ts';
import type { TimeLeft } from '../estimates/time-left.ts';
import { usualCaptions, usualFinding } from '../estimates/usual-times.ts';
import { forgetBar } from './drawn-bars.ts';
import type { BarStage } from './glide-step.ts';

/** One bar for both stretches of a search: first the highlights are found, then their captions are written. */

/** A list from viewers' clips, in seconds. */
const FREE_FINDING = 10;
const SHARE_LEAST = 0.05;
/** A caption under way never counts as written. */
const CAPTION_MOST = 0.9;
const PACE_LEAST = 0.5;

/** How much of the bar the finding takes. */
export function findingShare(duration: number, free: boolean, rates: LearnedRates): number {
  const finding = free ? FREE_FINDING : usualFinding(duration, rates.finding);
  return clamp(finding / (finding + usualCaptions(duration, rates.captions)), SHARE_LEAST, 1 - SHARE_LEAST);
}

/** How far the captions are, with the one that is being written; the pace is in seconds for each. */
export function captionsShare({ ready, of, last }: CaptionsWaited, now: number, pace: number): number {
  if (of <= 0) return 1;
  const next = clamp((now - last) / 1000 / Math.max(PACE_LEAST, pace), 0, CAPTION_MOST);
  return Math.min(1, (ready + (ready < of ? next : 0)) / of);
}

const barValue = (share: number, progress: number, captions: boolean) =>
  captions ? share + (1 - share) * clamp01(progress) : share * clamp01(progress);

interface SearchBar {
  readonly share: number;
  /** The farthest it has been: it never moves back. */
  readonly value: number;
  /** When the wait for captions began that it belongs to. */
  readonly wait: number | null;
}
const bars = new Map<string, SearchBar>();

/** The bar of a VOD, moved on to where the search is now. The progress is that of the stretch. */
export function moveBar(
  key: string,
  progress: number,
  captions: CaptionsWaited | undefined,
  newShare: () => number,
): SearchBar {
  const wait = captions?.started ?? null;
  let bar = bars.get(key);
  // A wait for other captions, or a search after one, is a new run.
  if (bar && bar.wait !== null && bar.wait !== wait) {
    forgetBar(key);
    bar = undefined;
  }
  const { share, value } = bar ?? { share: newShare(), value: 0 };
  const next = { share, value: Math.max(value, barValue(share, progress, wait !== null)), wait };
  bars.set(key, next);
  return next;
}

export function dropBar(key: string) {
  bars.delete(key);
  forgetBar(key);
}

/** A VOD that is left keeps its bar only while its captions are written. */
export function leaveBar(key: string) {
  if (bars.get(key)?.wait == null) bars.delete(key);
}

/** What one piece of the VOD is worth, once this computer has heard it. */
const pieceShare = (duration: number) =>
  findingProgress({ fetched: 0, heard: Math.min(1, PIECE_SECONDS / Math.max(1, duration)) }, 0);

export const findingStage = (share: number, left: number | null, duration: number): BarStage => ({
  end: share,
  left,
  step: share * pieceShare(duration),
});

export const captionsStage = (share: number, left: number, of: number): BarStage => ({
  end: 1,
  left,
  step: (1 - share) / Math.max(1, of),
});

const UNMEASURED_SLOWER = 2.5;
const LEARNED_SLOWER = 1.5;
const UNMEASURED_MOST = 2;

/** The time to plan with: a generous one until it has been measured, so that the bar doesn't arrive too early. */
export function plannedLeft(
  { left, measured }: TimeLeft,
  duration: number,
  rates: readonly number[],
  progress: number,
): number {
  if (measured) return left;
  const slower = rates.length ? LEARNED_SLOWER : UNMEASURED_SLOWER;
  const least = slower * usualFinding(duration, rates) * (1 - clamp01(progress));
  return clamp(left, least, UNMEASURED_MOST * least);
}

import type { CaptionsWaited } from '../../../../shared/highlights/highlights-state.ts';
import { clamp01 } from '../../../../shared/highlights/progress.ts';
import { CAPTIONS_MOST, findsSlowly, isSlowCaption, usualCaption, usualCaptions, usualFinding } from './usual-times.ts';

export interface TimeLeft {
  /** In seconds. */
  readonly left: number;
  /** It takes longer here than elsewhere. */
  readonly slower: boolean;
  /** The main process has measured it. */
  readonly measured?: boolean;
}

/** Where a search stood when this page first saw this computer at it. */
export interface SearchRun {
  readonly at: number;
  readonly progress: number;
}

/** A pace is known after so much of the search. */
const PACE_AFTER_MS = 30_000;
const PACE_AFTER_PROGRESS = 0.05;
const SLOW_PACE = 1.5;

interface Finding {
  readonly duration: number;
  readonly rates: readonly number[];
  /** This computer prepares the VOD. */
  readonly own: boolean;
  readonly run: SearchRun | null;
  readonly progress: number;
  /** In seconds, by the main process. */
  readonly measured: number | undefined;
}

export function findingLeft({ duration, rates, own, run, progress, measured }: Finding, now: number): TimeLeft {
  const usual = usualFinding(duration, rates);
  const gone = clamp01(progress);
  const pace = own && run ? paceOf(run, gone, now) : null;
  const slower = own && (findsSlowly(rates) || (pace !== null && pace > SLOW_PACE * usual));
  if (measured !== undefined && Number.isFinite(measured))
    return { left: Math.max(0, measured), slower, measured: true };
  return { left: (pace ?? usual) * (1 - gone), slower };
}

/** Seconds for a whole search. */
function paceOf(run: SearchRun, progress: number, now: number): number | null {
  const done = progress - run.progress;
  return now - run.at >= PACE_AFTER_MS && done >= PACE_AFTER_PROGRESS ? (now - run.at) / 1000 / done : null;
}

/** Seconds for a caption. */
export const captionsPace = ({ ready, since }: CaptionsWaited, now: number, rates: readonly number[]) =>
  ready > 0 ? Math.max(0, now - since) / 1000 / ready : usualCaption(rates);

export function captionsLeft(captions: CaptionsWaited, now: number, rates: readonly number[]): TimeLeft {
  const { ready, of, since } = captions;
  const elapsed = Math.max(0, now - since) / 1000;
  const pace = captionsPace(captions, now, rates);
  const rest = Math.max(0, of - ready);
  const left = ready > 0 ? rest * pace : Math.max(pace, rest * pace - elapsed);
  return {
    left: Math.min(left, Math.max(0, CAPTIONS_MOST - elapsed)),
    slower: isSlowCaption(usualCaption(rates)) || (ready > 0 && isSlowCaption(pace)),
  };
}

/** The captions come after the finding. */
export const withCaptions = (finding: TimeLeft, duration: number, captionRates: readonly number[]): TimeLeft => ({
  ...finding,
  left: finding.left + usualCaptions(duration, captionRates),
});

/*
 * Holds a finished list back until its first captions are settled or the time for them is up, then
 * publishes it. The wait sits on the job as `captionsWait`. It starts with an empty `of`, and the
 * caller then fills in the places and sets the timer. From then on every publishing of captions
 * counts the settled ones, and either publishes progress or ends the wait.
 */
import { captionSettled } from '../../../shared/highlights/highlight-caption.ts';
import { type DoneState, isWorking, type ProcessingState } from '../../../shared/highlights/highlights-state.ts';
import { CAPTIONS_WAITED } from '../../../shared/highlights/limits.ts';
import type { FoundHighlight } from '../../../shared/highlights/service-answers.ts';
import { dropCaptionsWait } from '../job/hold.ts';
import { type HighlightsJob, logLine } from '../job/job.ts';
import type { CaptionsWait } from '../job/job-captions.ts';
import { publishState } from '../job/publish-state.ts';
import { publicCaptions } from './caption-records.ts';

/** The places of the highlights that come first in the VOD. */
export const firstByStart = (highlights: readonly FoundHighlight[]): number[] =>
  [...highlights.keys()]
    .sort((one, other) => (highlights[one]?.start ?? 0) - (highlights[other]?.start ?? 0))
    .slice(0, CAPTIONS_WAITED);

/** The list is found; it shows once its first captions are there. */
export function startCaptionsWait(job: HighlightsJob, shown: DoneState) {
  const now = Date.now();
  job.captionsWait = {
    of: [],
    started: now,
    since: now,
    last: now,
    ready: 0,
    shown,
    free: 'free' in job.state && job.state.free === true,
    here: job.stats.parts > 0,
    timer: undefined,
  };
}

export function setWaitTimer(job: HighlightsJob, wait: CaptionsWait) {
  clearTimeout(wait.timer);
  // The delay runs from `since`, so setting the timer again leaves only the rest: with a limit of
  // 20 s and 5 s gone, it fires in 15 s.
  wait.timer = setTimeout(() => endCaptionsWait(job), wait.since + job.shop.waits.captions - Date.now());
}

/** Tells the page of the captions, and the wait for them. */
export function publishCaptions(job: HighlightsJob) {
  const { captions, shop, vod } = job;
  if (captions && !captions.replaced) shop.publishCaptions(vod.key, publicCaptions(captions));
  countCaptions(job);
}

export function countCaptions(job: HighlightsJob) {
  const { captionsWait: wait, captions } = job;
  // It isn't known yet what to wait for.
  if (!wait || wait.of.length === 0) return;
  const ready = settledOf(job, wait);
  // Captions that are missing or replaced can't settle for this list any more, so the wait ends
  // instead of running into its timer.
  if (!captions || captions.replaced || ready === wait.of.length) return endCaptionsWait(job);
  // `last` moves only when the count rises, so it holds the time of the latest progress.
  if (ready > wait.ready) Object.assign(wait, { ready, last: Date.now() });
  publishState(job, waitState(job, wait));
}

const settledOf = ({ captions }: HighlightsJob, { of }: CaptionsWait) =>
  of.filter((place) => {
    const caption = captions?.list[place];
    return caption && captionSettled(caption);
  }).length;

export function waitState({ hours }: HighlightsJob, wait: CaptionsWait): ProcessingState {
  const { ready, started, since, last, free, here } = wait;
  const of = wait.of.length;
  // `Math.max` keeps an empty `of` from dividing by zero: 0 of 0 gives 0, and 2 of 4 gives 0.5.
  return {
    phase: 'processing',
    captions: { ready, of, started, since, last, ...(here && { here }) },
    progress: ready / Math.max(1, of),
    hours,
    ...(free && { free }),
  };
}

export function endCaptionsWait(job: HighlightsJob) {
  const { captionsWait: wait, hold } = job;
  if (!wait) return;
  dropCaptionsWait(job);
  // Counted afresh, since the timer can end the wait with some places unsettled.
  const ready = settledOf(job, wait);
  // `hold.since` is on the `performance.now()` clock and `wait.since` on that of `Date.now()`, so
  // each is subtracted from its own. 9 s of waiting with 4 s of hold count as 5 s.
  const held = hold?.pausesCaptions ? performance.now() - hold.since : 0;
  const ms = Math.round(Date.now() - wait.since - held);
  const of = wait.of.length;
  logLine(job, `shown with ${ready} of ${of} captions waited for, after ${(ms / 1000).toFixed(1)} s`);
  const shown = of > 0 ? { ...wait.shown, waited: { ms, ready, of } } : wait.shown;
  // While the job is held, the list is left with the hold and not published.
  if (hold) hold.shown = shown;
  else if (isWorking(job.state)) publishState(job, shown);
}

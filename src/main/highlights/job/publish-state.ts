/*
 * Decides what a job shows and how often that is told. The show functions build a state and give
 * it to publishState, which drops it if the job is no longer current, sets it aside during a hold,
 * puts it behind a covered list and keeps its progress from falling. job.state ties this together:
 * each new state is compared with it, and it is updated even when the telling is skipped.
 */
import type {
  DoneState,
  HighlightOffer,
  HighlightsState,
  MoreHighlights,
} from '../../../shared/highlights/highlights-state.ts';
import { isWorking } from '../../../shared/highlights/highlights-state.ts';
import type { HighlightList } from '../../../shared/highlights/service-answers.ts';
import { type HighlightsJob, isCurrent, workingTime } from './job.ts';
import { secondsLeftGuess } from './time-left.ts';

const TELL_EVERY_MS = 500;

/** Every change of what shows goes through here. */
export function publishState(job: HighlightsJob, next: HighlightsState) {
  if (!isCurrent(job)) return;
  // During a hold, working states only replace what will show afterwards; the others, such as a
  // stop, still go through.
  if (job.hold && isWorking(next)) {
    job.hold.shown = next;
    return;
  }
  const before = job.state;
  // The list is put in front first, because that can turn a working state into a done one, and
  // kinds must be compared as they will show.
  const state = neverBack(before, behindList(job, next));
  job.state = state;
  const isOnlyProgress = 'progress' in state && kindOf(state) === kindOf(before);
  const now = Date.now();
  // Told at 1000 ms, a step at 1300 is stored but not sent, and one at 1500 is sent. No timer
  // sends a skipped step later; the next publish carries it. A change of kind goes out at once.
  if (isOnlyProgress && now - job.toldAt < TELL_EVERY_MS) return;
  job.toldAt = now;
  job.shop.publish(job, state);
}

/** While more of a VOD is looked through, the list that it has stays in view. */
function behindList(job: HighlightsJob, next: HighlightsState): HighlightsState {
  const { covered } = job;
  if (!covered || next.phase === 'done' || next.phase === 'off') return next;
  const state = doneState(job, covered, next);
  // Only a stop offers the rest of the VOD, since in the other phases it may still be worked on.
  return next.phase === 'stopped' ? { ...state, offer: offerOfRest(job, covered) } : state;
}

function neverBack(before: HighlightsState, next: HighlightsState): HighlightsState {
  if (!('progress' in before && 'progress' in next) || kindOf(before) !== kindOf(next)) return next;
  return { ...next, progress: Math.max(before.progress, next.progress) };
}

/** States of one kind differ by their progress alone. */
const kindOf = (state: HighlightsState) =>
  'captions' in state && state.captions ? `${state.phase} ${state.captions.ready}` : state.phase;

/** A list as it shows, with what goes on behind it. */
export function doneState(job: HighlightsJob, list: HighlightList, behind?: HighlightsState): DoneState {
  // job.state is still the previous state here, as publishState assigns the new one afterwards;
  // moreOf needs it to keep the inner progress from falling.
  const more = behind && moreOf(behind, job.state);
  return {
    phase: 'done',
    highlights: list.highlights.map(({ time, level, start, end }) => ({ time, level, start, end })),
    hours: job.hours,
    ...(list.growing && { covers: list.seconds }),
    ...(list.finder && { finder: list.finder }),
    ...(list.rough && { rough: true }),
    ...(list.language && { language: list.language }),
    ...(more && { more }),
  };
}

function moreOf(behind: HighlightsState, current: HighlightsState): MoreHighlights | null {
  if (behind.phase !== 'waiting' && behind.phase !== 'processing' && behind.phase !== 'finding') return null;
  // The floor holds within one phase: 0.4 followed by 0.3 stays 0.4, but a new phase starts from
  // its own progress.
  const before = 'more' in current && current.more?.phase === behind.phase ? current.more.progress : 0;
  return {
    phase: behind.phase,
    progress: Math.max(before, behind.progress),
    ...('setup' in behind && behind.setup !== undefined && { setup: behind.setup }),
  };
}

/**
 * The offer begins where the list ends: a list of 3600 s in a VOD of 9000 s offers from 3600 on.
 */
export const offerOfRest = ({ vod }: HighlightsJob, list: HighlightList): HighlightOffer => ({
  from: list.seconds,
  seconds: vod.seconds,
  growing: vod.growing,
  ...(list.finder === 'audience' && { way: 'free' }),
});

export function showWaiting(job: HighlightsJob, setup?: number) {
  publishState(job, { phase: 'waiting', progress: 0, hours: job.hours, ...(setup !== undefined && { setup }) });
}

export function showProcessing(job: HighlightsJob, progress: number, left: number | null = null) {
  publishState(job, {
    phase: 'processing',
    progress,
    hours: job.hours,
    ...(left !== null && { left: Math.round(left) }),
  });
}

/** Once this computer has heard its last piece, it is known how long the service usually takes. */
export function showFinding(job: HighlightsJob, progress: number) {
  // Both moments are in working time, so a hold doesn't use up the guess: 12 s after the last
  // piece it says 18, and from 25 s on it stays at 5.
  const left = job.lastLanded === null ? null : secondsLeftGuess(workingTime(job) - job.lastLanded);
  publishState(job, {
    phase: 'finding',
    progress,
    hours: job.hours,
    ...(left !== null && { left: Math.round(left) }),
  });
}

/*
 * Sets up a new job for a VOD, puts it in the place of the previous one and sets it going without
 * waiting for it. Hours, free lists and captions are carried over, and the rest begins blank. The
 * caller gets the first state at once, while later ones come from the running job.
 */
import type { HighlightsState } from '../../../shared/highlights/highlights-state.ts';
import type { HighlightList } from '../../../shared/highlights/service-answers.ts';
import { refreshCaptions } from '../captions/caption-wishes.ts';
import type { HighlightsVod } from '../job/highlights-vod.ts';
import { endHold } from '../job/hold.ts';
import type { HighlightsJob } from '../job/job.ts';
import { doneState } from '../job/publish-state.ts';
import type { Workshop } from '../job/workshop.ts';
import { runJob } from './run-job.ts';

interface JobWish {
  /** The user pressed Find. */
  readonly asked?: boolean;
  /**
   * How many seconds from the start are searched, or null for the whole VOD.
   */
  readonly upTo?: number | null;
  /** A list that stays in view meanwhile. */
  readonly covered?: HighlightList | null;
}

/** Starts a job in place of the one that the VOD had, and answers what it shows first. */
export function startJob(shop: Workshop, vod: HighlightsVod, wish: JobWish = {}): HighlightsState {
  const { asked = false, upTo = null, covered = null } = wish;
  const previous = shop.jobs.get(vod.key) ?? null;
  // A job that shows its offer is still running. `ended` is set before the abort, so that its run
  // ends as stopped and not as failed.
  if (previous?.state.phase === 'ready') {
    previous.ended = 'stopped';
    previous.controller.abort(new Error('another job'));
  }
  if (previous?.hold) endHold(previous);
  const before = previous?.state;
  const job: HighlightsJob = {
    ...blankJob(),
    shop,
    vod,
    hours: previous?.hours ?? null,
    freeLists: previous?.freeLists ?? false,
    covered,
    asked,
    upTo,
    stoppedHere: !asked && shop.stopped.has(vod.key),
    sawFree: asked && before?.phase === 'ready' && before.offer.way === 'free',
    captions: previous?.captions ?? null,
    stats: {
      startedAt: Date.now(),
      sentBefore: shop.api.sent(),
      claimedAt: null,
      fetchedBytes: 0,
      parts: 0,
      words: 0,
    },
  };
  // An aborted signal stays aborted, so captions that were stopped need a new controller before
  // they can be asked for again.
  if (job.captions?.stop.signal.aborted) job.captions.stop = new AbortController();
  // runJob works at once up to its first await, so the job has to be in the shop with its first
  // state before that call.
  shop.jobs.set(vod.key, job);
  job.state = firstState(job, before);
  if (covered) refreshCaptions(job);
  job.running = runJob(job);
  return job.state;
}

/** It is answered to whoever started the job, and told to nobody else. */
function firstState(job: HighlightsJob, before: HighlightsState | undefined): HighlightsState {
  // A covered list goes first and stays in view, with the waiting beside it if the user asked. An
  // earlier offer or free list also stays until the new job knows more.
  const waiting = { phase: 'waiting', progress: 0, hours: job.hours } as const;
  if (job.covered) return doneState(job, job.covered, job.asked ? waiting : undefined);
  if (job.asked) return waiting;
  const isFreeList = before?.phase === 'done' && before.finder === 'audience' && !before.rough;
  if (before?.phase === 'ready' || isFreeList) return before;
  return job.stoppedHere ? { phase: 'stopped', hours: job.hours } : { ...waiting, hours: null };
}

/**
 * A function, because each job needs its own controller; with a shared one, aborting one job would
 * abort all.
 */
const blankJob = () => ({
  state: { phase: 'off' } as HighlightsState,
  toldAt: 0,
  controller: new AbortController(),
  ended: null,
  running: Promise.resolve(),
  hold: null,
  heldBefore: 0,
  paused: false,
  result: null,
  offer: null,
  aiWhy: null,
  listed: null,
  restarted: false,
  askedMore: false,
  freeTried: false,
  againTried: false,
  lookedAgain: false,
  refusedRounds: 0,
  elsewhere: false,
  handedBack: null,
  toldToSend: false,
  stretch: null,
  segments: null,
  kept: null,
  soundEnd: null,
  runs: 0,
  folder: null,
  piece: null,
  sending: false,
  letSleep: null,
  language: null,
  lastLanded: null,
  keptPictures: Promise.resolve(),
  captionsWait: null,
});

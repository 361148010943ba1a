import type { HighlightsJob } from './job.ts';

/** Steps of a job wait here while it is held. Fails once it is ended. */
export async function untilNotHeld(job: HighlightsJob) {
  while (job.hold) await job.hold.over;
  job.controller.signal.throwIfAborted();
}

/** The job may go on, or learn that it ended. */
export function dropHold(job: HighlightsJob) {
  const { hold } = job;
  if (!hold) return;
  clearTimeout(hold.timer);
  job.heldBefore += performance.now() - hold.since;
  job.hold = null;
  hold.end();
}

export function dropCaptionsWait(job: HighlightsJob) {
  clearTimeout(job.captionsWait?.timer);
  job.captionsWait = null;
}

/** Ends all that works for the job, its captions too. */
export function endJob(job: HighlightsJob, why: 'stopped' | 'signed-out', reason: Error) {
  job.ended ??= why;
  job.controller.abort(reason);
  job.captions?.stop.abort(reason);
  dropHold(job);
  dropCaptionsWait(job);
}

/** A job that was stopped for now is stopped for good. */
export const endHold = (job: HighlightsJob) => endJob(job, 'stopped', new Error('stopped'));

/** Keeps the computer awake while the job sends, but not while it is held. */
export function stayAwake(job: HighlightsJob) {
  if (job.sending && !job.hold) job.letSleep ??= job.shop.holdAwake();
}

export function mayFallAsleep(job: HighlightsJob) {
  job.letSleep?.();
  job.letSleep = null;
}

import { type HighlightsState, isWorking } from '../../../shared/highlights/highlights-state.ts';
import type { HighlightsKey } from '../../../shared/links/vod-ids.ts';
import { setWaitTimer, waitState } from '../captions/captions-wait.ts';
import { startRequests } from '../captions/write-captions.ts';
import { SignedOutError } from '../client/service-errors.ts';
import { dropHold, endHold, endJob, mayFallAsleep, stayAwake } from '../job/hold.ts';
import type { HighlightsJob } from '../job/job.ts';
import { publishState } from '../job/publish-state.ts';
import type { Workshop } from '../job/workshop.ts';

/** The user stops the search for the highlights of a VOD. What this computer did for it is kept for a while. */
export async function stopHighlights(shop: Workshop, key: HighlightsKey): Promise<HighlightsState> {
  const job = shop.jobs.get(key);
  if (!job) return { phase: 'off' };
  const { state } = job;
  if (job.captionsWait) {
    shop.stopped.add(key);
    if (!job.hold) holdJob(job);
  } else if (state.phase === 'done' && !state.more) {
    job.captions?.stop.abort(new Error('stopped'));
  } else if (isWorking(state) || state.phase === 'done') {
    shop.stopped.add(key);
    if (job.folder && !shop.turn.keepsOthersWaiting(job)) {
      if (!job.hold) holdJob(job);
    } else {
      job.ended = 'stopped';
      job.controller.abort(new Error('stopped'));
      await job.running;
    }
  }
  return shop.jobs.get(key)?.state ?? { phase: 'off' };
}

/** The job stands still, and can go on where it was. */
function holdJob(job: HighlightsJob) {
  const { state: shown, captionsWait: wait, shop } = job;
  let end = () => {};
  const over = new Promise<void>((resolve) => {
    end = resolve;
  });
  clearTimeout(wait?.timer);
  // The state that is told must get past the hold, which keeps all others back.
  publishState(job, { phase: 'stopped', hours: job.hours });
  job.hold = {
    shown,
    since: performance.now(),
    pausesCaptions: wait !== null,
    timer: setTimeout(() => endHold(job), shop.waits.hold),
    over,
    end,
  };
  job.piece?.abort(new Error('stopped for now'));
  mayFallAsleep(job);
}

export function resumeJob(job: HighlightsJob): HighlightsState {
  const { hold, captionsWait: wait } = job;
  if (!hold) return job.state;
  const held = performance.now() - hold.since;
  dropHold(job);
  stayAwake(job);
  if (wait) {
    wait.since += held;
    wait.last += held;
    setWaitTimer(job, wait);
  }
  publishState(job, wait ? waitState(job, wait) : hold.shown);
  if (hold.pausesCaptions) startRequests(job);
  return job.state;
}

/** Nobody is signed in any more, or somebody else is: nothing works on in the old name. */
export async function endForSignOut(shop: Workshop) {
  const jobs = [...shop.jobs.values()];
  shop.jobs.clear();
  shop.listings.stop.abort(new SignedOutError());
  shop.listings.stop = new AbortController();
  shop.listings.known.clear();
  for (const job of jobs) endJob(job, 'signed-out', new SignedOutError());
  await Promise.all(jobs.map(({ running }) => running));
  for (const job of jobs) if (!shop.jobs.has(job.vod.key)) shop.publish(job, { phase: 'off' });
}

/** Strovia quits. */
export async function stopAllJobs(shop: Workshop) {
  const reason = new Error('quitting');
  shop.listings.stop.abort(reason);
  for (const job of shop.jobs.values()) endJob(job, 'stopped', reason);
  await Promise.all([...shop.jobs.values()].map(({ running }) => running));
}

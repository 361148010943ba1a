import type { HighlightsState } from '../../../shared/highlights/highlights-state.ts';
import { isWorking } from '../../../shared/highlights/highlights-state.ts';
import type { JobStateAnswer } from '../../../shared/highlights/service-answers.ts';
import { refreshCaptions } from '../captions/caption-wishes.ts';
import type { HighlightsVod } from '../job/highlights-vod.ts';
import { type HighlightsJob, isCurrent } from '../job/job.ts';
import type { Workshop } from '../job/workshop.ts';
import { freeListGrew, grewSinceList } from '../offers/growth.ts';
import { startJob } from './start-job.ts';
import { resumeJob } from './stop-job.ts';

const ENDED: ReadonlySet<HighlightsState['phase']> = new Set(['stopped', 'failed', 'off', 'limit', 'ready']);

/** Shows the highlights of a VOD that was opened: goes on with its job, or starts one. */
export function openJob(shop: Workshop, vod: HighlightsVod): HighlightsState {
  const job = shop.jobs.get(vod.key);
  if (job?.hold) {
    if (!shop.stopped.has(vod.key)) return resumeJob(job);
    askBehind(job, (answer) => answer.phase === 'done' && !answer.more && job.hold !== null);
    return job.state;
  }
  if (!job || ENDED.has(job.state.phase)) return startJob(shop, vod);

  const list = job.result ?? job.covered;
  const { state } = job;
  if (state.phase === 'done' && !state.more && list && !list.rough && grewSinceList(vod, list)) {
    return startJob(shop, vod, { covered: list });
  }
  if (state.phase === 'done' && (state.rough || (list && freeListGrew(vod, list)))) return startJob(shop, vod);

  // New addresses that the job has looked up itself are newer than those of the page.
  job.vod = job.lookedAgain ? { ...vod, source: job.vod.source } : vod;
  if (state.phase === 'done') {
    askBehind(job, (answer) => answer.phase === 'done' && answer.again === true);
    refreshCaptions(job);
  }
  return job.state;
}

/** Asks the service behind what shows, and starts a new job when the answer calls for one. */
function askBehind(job: HighlightsJob, callsForNew: (answer: JobStateAnswer) => boolean) {
  const { shop, vod } = job;
  shop.api.state(vod.key, shop.listings.stop.signal, true).then(
    (answer) => {
      if (isCurrent(job) && callsForNew(answer)) startJob(shop, job.vod);
    },
    // It was only worth a try.
    () => {},
  );
}

/** The user asks for the highlights of a VOD, or of its first seconds. */
export function findHighlights(shop: Workshop, vod: HighlightsVod, upTo: number | null): HighlightsState {
  shop.stopped.delete(vod.key);
  const job = shop.jobs.get(vod.key);
  if (job?.hold) return resumeJob(job);
  const state = job?.state;
  if (job && state && (isWorking(state) || (state.phase === 'done' && state.more))) return state;
  const list = state?.phase === 'done' ? (job?.result ?? job?.covered) : null;
  const isOutgrown = list && (grewSinceList(vod, list) || freeListGrew(vod, list));
  return startJob(shop, vod, { asked: true, upTo, covered: isOutgrown ? list : null });
}

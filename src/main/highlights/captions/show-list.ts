/*
 * Takes a job's list, decides whether it shows at once or after its first captions, and sees that
 * every highlight has a caption entry and a place in the queue. `showList` sets the result first,
 * because `ensureCaptions` reads it from the job. Only when the captions exist can the wait be
 * given its places, its timer and a first count.
 */
import type { HighlightList } from '../../../shared/highlights/service-answers.ts';
import type { HighlightsJob } from '../job/job.ts';
import { doneState, publishState } from '../job/publish-state.ts';
import { picturesFromKept } from './caption-pictures.ts';
import { keepsPlaces, newCaptions } from './caption-records.ts';
import {
  countCaptions,
  endCaptionsWait,
  firstByStart,
  publishCaptions,
  setWaitTimer,
  startCaptionsWait,
} from './captions-wait.ts';
import { enqueue, startRequests } from './write-captions.ts';

/** Whoever prepared the VOD may take so long to send its pictures. */
const PICTURES_GRACE_MS = 15_000;

/** The job has its list: it shows, after a wait for its first captions where somebody was waiting anyway. */
export function showList(job: HighlightsJob, list: HighlightList) {
  job.result = list;
  const shown = { ...doneState(job, list), ...(job.offer && { offer: job.offer }) };
  const waits = ['processing', 'finding', 'checking'].includes(job.state.phase);
  // A wait that is already running keeps its times and only gets the newer list to show at its
  // end.
  if (job.captionsWait) job.captionsWait.shown = shown;
  else if (waits && !list.rough && list.highlights.length > 0) startCaptionsWait(job, shown);
  else publishState(job, shown);

  ensureCaptions(job);
  const { captionsWait: wait, captions } = job;
  // With places already chosen, the timer is running too, and a later list mustn't start it anew.
  if (!wait || wait.of.length > 0) return;
  // A rough list gets no captions, so there may be nothing to wait for.
  if (!captions) return endCaptionsWait(job);
  wait.of = firstByStart(captions.highlights);
  setWaitTimer(job, wait);
  // Captions kept from before may be settled already; this count then ends the wait at once.
  countCaptions(job);
}

/** Every highlight of the job's list gets its caption. Those that stand where they stood keep theirs. */
export function ensureCaptions(job: HighlightsJob) {
  const list = job.result ?? job.covered;
  if (!list || list.rough) return;
  const { highlights } = list;
  if (!job.captions || !keepsPlaces(job.captions.highlights, highlights)) {
    // Requests still running hold the old object, so the flag and the abort on it keep their
    // results out of the new list.
    if (job.captions) job.captions.replaced = true;
    job.captions?.stop.abort(new Error('another list'));
    job.captions = newCaptions([]);
  }
  const { captions } = job;
  // Only places beyond the known ones are new: with 3 captions and 5 highlights, these are 3 and
  // 4.
  const added = [...highlights.keys()].slice(captions.list.length);
  captions.highlights = highlights;
  for (const _ of added) captions.list.push({ status: 'waiting' });
  if (job.captionsWait && captions.wanted.length === 0) captions.wanted = firstByStart(highlights);
  // Goes over all entries, not just the added ones, so captions that a stop put back to `waiting`
  // are queued again.
  for (const [place, { status }] of captions.list.entries()) if (status === 'waiting') enqueue(captions, place);

  if (added.length > 0) {
    captions.segments = null;
    if (job.kept) {
      const pictures = picturesFromKept(job, captions, added);
      // Joined with the earlier promise, so awaiting `keptPictures` covers the former batches too.
      job.keptPictures = Promise.all([job.keptPictures, pictures]);
    } else if (job.elsewhere) {
      captions.graceUntil = Date.now() + PICTURES_GRACE_MS;
    }
    publishCaptions(job);
  }
  startRequests(job);
}

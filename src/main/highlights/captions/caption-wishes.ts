import type { CaptionStyle } from '../../../shared/highlights/caption-choice.ts';
import { WANTED_MAX } from '../../../shared/highlights/limits.ts';
import type { HighlightsJob } from '../job/job.ts';
import type { JobCaptions } from '../job/job-captions.ts';
import { captionOrder, choiceNow, fitsChoice, rewritten } from './caption-records.ts';
import { publishCaptions } from './captions-wait.ts';
import { ensureCaptions } from './show-list.ts';
import { enqueue, startRequests, tellChoices } from './write-captions.ts';

/** What the user and the page want of the captions of a job. */

export function wantCaptions(job: HighlightsJob, places: readonly number[]) {
  const { captions } = job;
  if (!captions) return;
  captions.wanted = places.filter((place) => captions.highlights[place] !== undefined).slice(0, WANTED_MAX);
  startRequests(job);
}

/** One caption before all others: one that still waits, or with `again` one that failed. */
export function askForCaption(job: HighlightsJob, place: number, again: boolean) {
  const { captions } = job;
  if (!captions || captions.asking.has(place)) return;
  if (captions.list[place]?.status !== (again ? 'failed' : 'waiting')) return;
  if (again) captions.byHand.add(place);
  askFirst(job, captions, place);
}

function askFirst(job: HighlightsJob, captions: JobCaptions, place: number) {
  captions.wanted = [place, ...captions.wanted.filter((other) => other !== place)].slice(0, WANTED_MAX);
  enqueue(captions, place);
  startRequests(job);
}

/** Every highlight with its moment, in the order in which the captions are written. */
export function wantedOrder({ captions }: HighlightsJob): { place: number; time: number }[] | null {
  if (!captions || captions.replaced) return null;
  return captionOrder(captions).map((place) => ({ place, time: captions.highlights[place]?.time ?? 0 }));
}

const takeOut = ({ queue }: JobCaptions, place: number) => {
  const at = queue.indexOf(place);
  if (at >= 0) queue.splice(at, 1);
};

/** Writes a caption anew that was written for another choice. Answers whether that could be done here. */
function restyle(job: HighlightsJob, captions: JobCaptions, place: number): boolean {
  const caption = captions.list[place];
  const choice = choiceNow(job, captions, place);
  if (caption?.status !== 'done' || fitsChoice(caption, choice)) return false;
  const next = rewritten(caption, choice);
  if (!next) return false;
  captions.list[place] = next;
  takeOut(captions, place);
  return true;
}

/** The settings have changed: what can be written anew here shows at once. */
export function restyleHere(job: HighlightsJob) {
  const { captions } = job;
  if (!captions) return;
  const changed = [...captions.list.keys()].filter((place) => restyle(job, captions, place));
  if (changed.length > 0) publishCaptions(job);
}

/** The user has settled on their settings: the service learns of them, and writes what can't be had here. */
export function restyleCaptions(job: HighlightsJob) {
  if (!job.captions) return;
  restyleHere(job);
  void tellChoices(job);
  refreshCaptions(job);
}

/** Asks again for whatever has no caption, or one that was written for another choice. */
export function refreshCaptions(job: HighlightsJob) {
  if (job.captions) {
    job.captions.segments = null;
    if (job.captions.stop.signal.aborted) job.captions.stop = new AbortController();
  }
  ensureCaptions(job);
  const { captions } = job;
  if (!captions) return;
  if (captions.limited && captions.limited.until <= Date.now()) captions.limited = null;
  for (const [place, caption] of captions.list.entries()) {
    const { status } = caption;
    const isRight =
      caption.status === 'done'
        ? fitsChoice(caption, choiceNow(job, captions, place))
        : status === 'writing' || (status === 'limit' && captions.limited !== null);
    if (!isRight) enqueue(captions, place);
  }
  publishCaptions(job);
  startRequests(job);
}

/** Gives one highlight a style of its own; null takes it away. */
export function setCaptionStyle(job: HighlightsJob, place: number, style: CaptionStyle | null) {
  const { captions } = job;
  const caption = captions?.list[place];
  if (!captions || !caption) return;
  if (style && style !== job.shop.captionChoice().style) captions.styles.set(place, style);
  else captions.styles.delete(place);
  if (caption.status === 'done') {
    if (fitsChoice(caption, choiceNow(job, captions, place))) takeOut(captions, place);
    else if (restyle(job, captions, place)) void tellChoices(job);
    else if (!captions.asking.has(place)) askFirst(job, captions, place);
  }
  publishCaptions(job);
}

/*
 * Works through the queue of captions, at most three requests at a time, and stores, publishes and
 * reports each result. When a request ends, its slot is freed and `goOn` queues the place again if
 * needed, then fills the slots. The captions object can outlive the job that began it, so after
 * each wait the current owner is looked up anew. `tellChoices` separately lets the service know of
 * captions that were restyled here without a new request.
 */
import { sameCaptionChoice } from '../../../shared/highlights/caption-choice.ts';
import type { HighlightUsageEvent } from '../../../shared/highlights/usage-events.ts';
import { ServiceRefusedError, SignedOutError } from '../client/service-errors.ts';
import type { HighlightsJob } from '../job/job.ts';
import type { JobCaptions, KeptCaption } from '../job/job-captions.ts';
import { askCaption } from './ask-caption.ts';
import { captionOrder, choiceNow, fitsChoice, rewritten } from './caption-records.ts';
import { publishCaptions } from './captions-wait.ts';

const AT_ONCE = 3;
const DAY_MS = 24 * 3_600_000;

/** Captions go on with the job that follows on the one that began them; null once another list has come. */
function ownerOf(job: HighlightsJob, captions: JobCaptions): HighlightsJob | null {
  const owner = job.shop.jobs.get(job.vod.key);
  return owner?.captions === captions && !captions.replaced ? owner : null;
}

/** Has as many captions written as may be at once. */
export function startRequests(job: HighlightsJob) {
  const { captions } = job;
  if (!captions || captions.stop.signal.aborted || job.hold?.pausesCaptions) return;
  const { queue, asking } = captions;
  // The order matters only when a slot is free and there is more than one place to choose from.
  if (asking.size < AT_ONCE && queue.length > 1) {
    const order = captionOrder(captions);
    queue.sort((one, other) => order.indexOf(one) - order.indexOf(other));
  }
  while (asking.size < AT_ONCE) {
    const place = queue.shift();
    // Compared with undefined, as place 0 is a valid one.
    if (place === undefined) return;
    // Taken before the request begins, so that the loop counts it and `enqueue` won't add the
    // place a second time.
    asking.add(place);
    void writeCaption(job, captions, place).finally(() => {
      asking.delete(place);
      goOn(job, captions, place);
    });
  }
}

function goOn(job: HighlightsJob, captions: JobCaptions, place: number) {
  const owner = ownerOf(job, captions);
  if (!owner) return;
  const caption = captions.list[place];
  // It was stopped, and the captions may have gone on since.
  if (caption?.status === 'waiting') enqueue(captions, place);
  // A failed caption matches neither case, so it isn't tried again from here and can't loop.
  if (caption?.status === 'done') {
    // The choice changed during the request and the texts couldn't be rewritten to fit it, so the
    // caption is asked for again.
    if (!fitsChoice(caption, choiceNow(owner, captions, place))) enqueue(captions, place);
    const told = captions.told.get(place);
    // The service knows the choice it was asked with, while the caption now shows another one.
    if (told && !fitsChoice(caption, told)) void tellChoices(owner);
  }
  startRequests(owner);
}

export function enqueue({ queue, asking }: JobCaptions, place: number) {
  if (!queue.includes(place) && !asking.has(place)) queue.push(place);
}

async function writeCaption(job: HighlightsJob, captions: JobCaptions, place: number) {
  const { list, stop, byHand } = captions;
  const choice = choiceNow(job, captions, place);
  // `delete` says whether the place was marked, so one wish by hand counts for one request.
  const retry = byHand.delete(place);
  const began = performance.now();
  // A finished caption stays in view while its successor is being written.
  if (list[place]?.status !== 'done') {
    list[place] = { status: 'writing' };
    publishCaptions(job);
  }
  const signal = AbortSignal.any([stop.signal, AbortSignal.timeout(job.shop.waits.caption)]);
  // Errors become a status here, so the code below handles every outcome alike: a missing session
  // gives `off`, all else `failed`.
  const result = await askCaption(job, captions, { place, choice, signal }).catch((error): KeptCaption => {
    if (error instanceof SignedOutError) return { status: 'off' };
    if (!stop.signal.aborted) console.warn(`[highlights] ${job.vod.key}: a caption couldn't be made`, error);
    return { status: 'failed' };
  });
  if (stop.signal.aborted) {
    // Back to `waiting`, which is what `goOn` and `ensureCaptions` look for when captions go on. A
    // caption that was done is left as it is.
    if (list[place]?.status === 'writing') list[place] = { status: 'waiting' };
    return;
  }
  const owner = ownerOf(job, captions);
  if (!owner) return;
  if (result.status === 'limit') {
    // The first limit met stays, even if other running requests meet it too. Without a known reset
    // it lasts a day from now.
    captions.limited ??= { limit: result.limit, until: owner.hours?.resetsAt ?? Date.now() + DAY_MS };
  }
  if (result.status === 'done') {
    // This is the choice that the request carried, not the one wanted by now; the difference tells
    // `goOn` whether to tell the service.
    captions.told.set(place, choice);
    // It is never shown again, and a long VOD has many.
    captions.pictures.delete(place);
  }
  // The user may have changed their mind meanwhile.
  const wanted = choiceNow(owner, captions, place);
  // With an unchanged choice the result stands as it came. Otherwise it is rewritten, and where
  // that gives nothing the result is kept, for `goOn` to queue the place again.
  list[place] = (sameCaptionChoice(choice, wanted) ? null : rewritten(result, wanted)) ?? result;
  publishCaptions(owner);
  // Seconds are rounded to one decimal: 12,345 ms becomes 123 tenths, so 12.3.
  report(owner, captions, place, {
    result: wordFor(result),
    seconds: Math.round((performance.now() - began) / 100) / 10,
    style: choice.style,
    emojis: choice.emojis,
    hashtags: choice.hashtags,
    retry,
    asked: retry ? 'hand' : 'upfront',
  });
}

type Asked = Extract<HighlightUsageEvent, { name: 'highlight_caption_asked' }>;

/** Once for each result, unless the user asked. */
function report(
  { shop, vod }: HighlightsJob,
  { highlights, reported }: JobCaptions,
  place: number,
  facts: Omit<Asked, 'name' | 'level' | 'place'>,
) {
  const level = highlights[place]?.level;
  // A repeated result is left out, but a changed one, such as `failed` and then `done`, is
  // reported again.
  if (!level || (!facts.retry && reported.get(place) === facts.result)) return;
  reported.set(place, facts.result);
  shop.report(vod.key, { name: 'highlight_caption_asked', level, place: place + 1, ...facts });
}

function wordFor(caption: KeptCaption): Asked['result'] {
  if (caption.status === 'limit') return caption.limit === 'paused' ? 'paused' : 'limit';
  return caption.status === 'done' || caption.status === 'off' ? caption.status : 'failed';
}

/** The service learns how each caption is used that was written anew here. */
export async function tellChoices(job: HighlightsJob) {
  const { captions } = job;
  if (!captions) return;
  // A call during a running round only sets this flag and returns; the loop then does another full
  // round, so changes to places already passed aren't missed.
  captions.tellAgain = true;
  if (captions.telling) return;
  captions.telling = true;
  while (captions.tellAgain) {
    captions.tellAgain = false;
    await tellEach(job, captions);
  }
  captions.telling = false;
}

async function tellEach({ shop, vod }: HighlightsJob, captions: JobCaptions) {
  for (const [place, caption] of captions.list.entries()) {
    const [told, highlight] = [captions.told.get(place), captions.highlights[place]];
    // Places being asked for are skipped, as their answer will replace the caption; `goOn`
    // compares the choices again afterwards.
    if (caption.status !== 'done' || !caption.written || captions.asking.has(place) || !told || !highlight) continue;
    if (fitsChoice(caption, told)) continue;
    if (captions.stop.signal.aborted || captions.replaced) return;
    const signal = AbortSignal.any([captions.stop.signal, AbortSignal.timeout(shop.waits.caption)]);
    try {
      await shop.api.askCaption(vod.key, { highlight: place, time: highlight.time, ...caption.choice }, null, signal);
      // Noted only after the service has accepted it, so a failed telling is due again in the next
      // round.
      captions.told.set(place, caption.choice);
    } catch (error) {
      if (captions.stop.signal.aborted) return;
      console.warn("[highlights] a caption's choice couldn't be told to the server", error);
      // A refusal concerns this one caption, so the next gets its turn. Any other error would
      // likely meet them all, so the round ends.
      if (!(error instanceof ServiceRefusedError)) return;
    }
  }
}

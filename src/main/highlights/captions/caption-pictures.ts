/*
 * Supplies what a caption is written from, in two ways. `picturesFromKept` makes pictures ahead of
 * time from frames already on disk and leaves a promise for each in `captions.pictures`.
 * `captionMaterial` fetches a single highlight from the VOD when the service needs more, and for
 * lists made from viewers' clips also has the speech recognised. Both work on the shared
 * `JobCaptions`, which also holds the one reading of the VOD's segments.
 */
import { rm } from 'node:fs/promises';
import type { FoundHighlight } from '../../../shared/highlights/service-answers.ts';
import type { PartWord } from '../../../shared/highlights/service-requests.ts';
import { partWord } from '../decoding/part-times.ts';
import type { VodSegments } from '../decoding/vod-segments.ts';
import { type HighlightsJob, inStretch } from '../job/job.ts';
import type { JobCaptions } from '../job/job-captions.ts';
import { languageOf } from '../job/languages.ts';
import { keptFrames } from '../pictures/kept-frames.ts';
import type { Jpeg } from '../pictures/mosaics.ts';
import { keptFilesAt, timesWithin } from '../pictures/picture-times.ts';
import { inOrder } from '../pictures/workers.ts';

/** A free highlight is heard a little beyond its ends. */
const AROUND_SECONDS = 2;

/** Makes the pictures of highlights out of the frames on disk; each can be waited for by itself. */
export function picturesFromKept(job: HighlightsJob, captions: JobCaptions, places: readonly number[]): Promise<void> {
  const frames = keptFrames(job.kept);
  const ready = new Map<number, (picture: Jpeg | null) => void>();
  for (const place of places) {
    // All promises are in the map before any picture is begun, so a caption asked for early finds
    // one to wait for.
    captions.pictures.set(place, new Promise((resolve) => ready.set(place, resolve)));
  }
  return inOrder(places, async (place) => {
    const highlight = captions.highlights[place];
    const kept = await frames;
    const files =
      kept && highlight
        ? keptFilesAt(kept, timesWithin(inStretch(job, highlight.start), inStretch(job, highlight.end)))
        : null;
    const { signal } = job.controller;
    const picture =
      files && !signal.aborted
        ? await job.shop.media.pictureFromKept(files, signal).catch((error) => {
            // One picture that fails becomes null and doesn't keep the others from being made; an
            // abort isn't worth a warning.
            if (!signal.aborted) console.warn("[highlights] a caption's picture couldn't be made", error);
            return null;
          })
        : null;
    // Null releases whoever waits, and `askCaption` then asks without a picture.
    ready.get(place)?.(picture);
  });
}

/** Read once for all captions; a reading that failed is tried again. */
function segmentsOf({ shop, vod }: HighlightsJob, captions: JobCaptions): Promise<VodSegments> {
  if (!vod.source) throw new Error("the VOD can't be fetched here");
  if (!captions.segments) {
    // Stopped by the signal of all captions and not by that of one request, because others may be
    // waiting for the same reading.
    const reading = shop.media.readSegments(vod.source, vod.growing, captions.stop.signal);
    captions.segments = reading;
    reading.catch(() => {
      // `refreshCaptions` may have cleared this reading and a newer one may stand here, which an
      // old failure must not remove.
      if (captions.segments === reading) captions.segments = null;
    });
  }
  return captions.segments;
}

/** What the service needs for a caption and this computer can fetch. */
export async function captionMaterial(
  job: HighlightsJob,
  captions: JobCaptions,
  highlight: FoundHighlight,
  signal: AbortSignal,
): Promise<{ picture: Jpeg; words?: PartWord[] }> {
  const { media, makeFolder } = job.shop;
  const segments = await segmentsOf(job, captions);
  const folder = await makeFolder('highlights-caption-');
  const { start, end } = highlight;
  const request = { segments, times: timesWithin(start, end), folder, signal };
  try {
    // Of a list that was made from viewers' clips, the service heard nothing.
    if ((job.result ?? job.covered)?.finder !== 'audience') {
      return { picture: (await media.pictureFromVod(request)).picture };
    }
    // Never starts before the VOD does: a highlight from 1 to 30 is heard from 0 to 32.
    const span = { from: Math.max(0, start - AROUND_SECONDS), to: end + AROUND_SECONDS };
    const { picture, sound, soundStart } = await media.clipFromVod({ ...request, span });
    const words = await hearClip(job, sound, soundStart, signal);
    return { picture, ...(words && { words }) };
  } finally {
    // The folder goes whether or not the material could be made, and failing to remove it doesn't
    // spoil the caption.
    await rm(folder, { recursive: true, force: true }).catch(() => {});
  }
}

async function hearClip(job: HighlightsJob, sound: Int16Array, soundStart: number, signal: AbortSignal) {
  try {
    const speech = await job.shop.speech(signal, { forClaim: false });
    const words = await speech.hear(sound, signal, languageOf(job));
    // Words are timed from the start of the clip; with a `soundStart` of 98, one at 1.5 moves to
    // 99.5.
    return words.map(({ text, start, end }) => partWord(text, start + soundStart, end + soundStart));
  } catch (error) {
    // An abort must end the request. Any other failure only costs the words, and the caption is
    // asked for with the picture alone.
    signal.throwIfAborted();
    console.warn("[highlights] a free highlight's words couldn't be heard", error);
    return null;
  }
}

/*
 * Uploads a picture for each asked moment, and meanwhile polls the service so that the VOD stays
 * with this computer. sendPictures looks for kept frames once, has pictureAt make the pictures,
 * then sorts them and puts them batch by batch. pictureAt turns to the VOD itself only where the
 * frames on disk don't serve, and leaves its folder and segments on the job for later calls. One
 * signal, tripped by the job or by the end of the call, reaches the polling, the making and the
 * sending.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import { MAX_PICTURES_PER_REQUEST } from '../../../shared/highlights/limits.ts';
import type { SentPicture } from '../client/highlights-api.ts';
import { endOf } from '../decoding/vod-segments.ts';
import type { HighlightsJob } from '../job/job.ts';
import { keptFrames } from '../pictures/kept-frames.ts';
import type { Jpeg } from '../pictures/mosaics.ts';
import { type KeptFrames, keptFilesAt, timesAround } from '../pictures/picture-times.ts';
import { inOrder } from '../pictures/workers.ts';
import { isTakenFrom } from './send-part.ts';
import { stretchSeconds, stretchSegments } from './stretch.ts';

const UPLOAD_MOST_BYTES = 24 * 1024 * 1024;

/** Makes the pictures that the service wants to see, and answers whether it took any. */
export async function sendPictures(job: HighlightsJob, times: readonly number[]): Promise<boolean> {
  const { shop, controller, vod } = job;
  const letSleep = shop.holdAwake();
  const stop = new AbortController();
  const signal = AbortSignal.any([controller.signal, stop.signal]);
  // Not awaited, as its loop ends only when the sleep rejects on the abort; the catch keeps that
  // from becoming an unhandled rejection.
  staySeen(job, signal).catch(() => {});
  try {
    const kept = await keptFrames(job.kept);
    const pictures: SentPicture[] = [];
    await inOrder(times, async (time) => {
      pictures.push({ time, bytes: await pictureAt(job, time, kept, signal) });
    });
    pictures.sort((one, other) => one.time - other.time);
    let isTaken = false;
    for (const batch of batchesOf(pictures)) {
      try {
        await shop.api.putPictures(vod.key, batch, signal);
        isTaken = true;
      } catch (error) {
        // An error that isTakenFrom recognises costs this batch alone, and the next ones still go
        // out. Any other ends the upload, even after batches that were accepted.
        if (!isTakenFrom(error)) throw error;
      }
    }
    return isTaken;
  } finally {
    stop.abort();
    letSleep();
  }
}

/** A computer that isn't heard of loses the VOD. */
async function staySeen({ shop, vod }: HighlightsJob, signal: AbortSignal) {
  for (;;) {
    await sleep(shop.waits.keep, undefined, { signal });
    await shop.api.state(vod.key, signal).catch(() => {});
  }
}

/** Six frames around a moment: those on disk where there are any, else from the site. */
async function pictureAt(
  job: HighlightsJob,
  time: number,
  kept: KeptFrames | null,
  signal: AbortSignal,
): Promise<Jpeg> {
  const { media } = job.shop;
  const times = timesAround(time, await endOfStretch(job, kept));
  const files = kept && keptFilesAt(kept, times);
  if (files) {
    try {
      return await media.pictureFromKept(files, signal);
    } catch (error) {
      // An abort lands here too, and must not lead on to fetching from the VOD.
      signal.throwIfAborted();
      console.warn("[highlights] a picture couldn't be made from the kept frames", error);
    }
  }
  job.folder ??= await job.shop.makeFolder('highlights-');
  const segments = await stretchSegments(job);
  const { picture, fetched } = await media.pictureFromVod({ segments, times, folder: job.folder, signal });
  job.stats.fetchedBytes += fetched;
  return picture;
}

async function endOfStretch(job: HighlightsJob, kept: KeptFrames | null): Promise<number> {
  if (job.soundEnd !== null) return job.soundEnd;
  // With kept frames the segments aren't read just to learn the end; if none are known yet, the
  // nominal length serves.
  const segments = kept ? job.segments : await stretchSegments(job);
  const last = segments?.video.segments.at(-1);
  return last ? endOf(last) : stretchSeconds(job);
}

function batchesOf(pictures: readonly SentPicture[]): SentPicture[][] {
  const batches: SentPicture[][] = [];
  let bytes = 0;
  for (const picture of pictures) {
    const batch = batches.at(-1);
    // The picture is counted before the test: with 10, 10 and 8 MiB the third makes 28, over 24,
    // so it opens a new batch and the count restarts at 8. A picture that is too big by itself
    // still goes, alone.
    bytes += picture.bytes.length;
    if (batch && batch.length < MAX_PICTURES_PER_REQUEST && bytes <= UPLOAD_MOST_BYTES) batch.push(picture);
    else {
      batches.push([picture]);
      bytes = picture.bytes.length;
    }
  }
  return batches;
}

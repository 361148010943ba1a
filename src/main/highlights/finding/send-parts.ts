/*
 * Prepares the wanted parts of a VOD, with three things running side by side: the decoder, the
 * hearing and the watch on the claim. The decoder pushes sound into a store on disk and puts
 * frames into a folder; `hearParts` waits for the sound, has it heard in overlapping pieces and
 * sends each wanted part. How far the hearing has come holds the fetching back in turn, and feeds
 * the progress and the time left. All three share one abort signal, and the cleaning up waits for
 * the decoder and the hearing to stop.
 */
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { clamp } from '../../../shared/clamp.ts';
import { PART_SECONDS, PIECE_SECONDS } from '../../../shared/highlights/limits.ts';
import { findingProgress } from '../../../shared/highlights/progress.ts';
import type { Claim, PartWord } from '../../../shared/highlights/service-requests.ts';
import { addressGone } from '../../vods/fetching/site-errors.ts';
import { type DecodeRun, soundStartOf } from '../decoding/decode-vod.ts';
import { OVERLAP_SECONDS, partFrom, partWord } from '../decoding/part-times.ts';
import { createSoundStore, type SoundStore } from '../decoding/sound-store.ts';
import type { VodSegments } from '../decoding/vod-segments.ts';
import { mayFallAsleep, stayAwake, untilNotHeld } from '../job/hold.ts';
import { type HighlightsJob, workingTime } from '../job/job.ts';
import { showFinding, showProcessing } from '../job/publish-state.ts';
import { highlightsTimeLeft } from '../job/time-left.ts';
import type { Speech } from '../job/workshop.ts';
import { PreparedElsewhereError } from './errors.ts';
import { hearPiece } from './hear-piece.ts';
import { keepClaim } from './keep-claim.ts';
import { sendPart } from './send-part.ts';
import { lookVodUpAgain, readStretch, stretchSeconds, stretchSegments } from './stretch.ts';

const TICK_MS = 1000;

interface PartsOrder {
  readonly parts: readonly number[];
  readonly speech: Speech;
  /** With which the VOD was claimed, and is again when somebody asks who has it. */
  readonly claim: Claim;
  /** How far the service was then. */
  readonly progress: number;
}

/** Fetches the VOD, listens through it, and sends it hour by hour. Ends quietly when somebody else has it by then. */
export async function sendParts(job: HighlightsJob, order: PartsOrder): Promise<void> {
  job.sending = true;
  stayAwake(job);
  const hearing = trackHearing(job, order);
  showProcessing(job, hearing.progressAt(partFrom(Math.min(...order.parts)), 0));
  try {
    // Kept on the job, so a later round uses the same folder.
    job.folder ??= await job.shop.makeFolder('highlights-');
    await prepare(job, order, hearing, job.folder);
  } catch (error) {
    // Once the job is aborted, whatever error came of that gives way to the reason for the abort.
    job.controller.signal.throwIfAborted();
    if (!(error instanceof PreparedElsewhereError)) throw error;
  } finally {
    job.sending = false;
    mayFallAsleep(job);
  }
}

async function prepare(job: HighlightsJob, order: PartsOrder, hearing: Hearing, folder: string) {
  const { controller } = job;
  const from = partFrom(Math.min(...order.parts));
  // Addresses can expire: when one is gone, the VOD is looked up again and the segments are read
  // once more, but only once.
  const segments = await stretchSegments(job).catch(async (error) => {
    if (addressGone(error) && (await lookVodUpAgain(job, error))) return stretchSegments(job);
    throw error;
  });
  const stop = new AbortController();
  const signal = AbortSignal.any([controller.signal, stop.signal]);
  const soundFolder = join(folder, 'sound');
  const sound = createSoundStore(soundFolder, soundStartOf(segments, from));
  let run: DecodeRun | null = null;
  // Already settled, so the cleaning up can wait for it even if the run never starts.
  let heard = Promise.resolve();
  const tick = () => showProcessing(job, hearing.progress(sound), hearing.left(sound));
  const ticker = setInterval(tick, TICK_MS);
  try {
    run = await startRun(job, { folder, segments, from, signal, sound, hearing });
    // Ending the sound makes it complete, which frees `hearParts` from waiting for seconds that
    // won't come.
    const decoded = run.done.then(sound.end);
    heard = hearParts(job, order, { run, sound, hearing, signal, tick });
    // This promise can only fail, so it takes part in the race without ever winning it for a good
    // end.
    const claimKept = keepClaim(job, { claim: order.claim, signal, onProgress: hearing.noteService });
    // Whatever fails first ends the rest.
    await Promise.race([heard, claimKept, decoded.then(() => heard)]);
    job.soundEnd = sound.isComplete() ? sound.loudEnd() : null;
    job.lastLanded = hearing.lastLanded();
    showFinding(job, hearing.whole());
  } finally {
    clearInterval(ticker);
    stop.abort(new Error('done'));
    // Both may still be using the files, so the store is closed and the folders are removed only
    // after they have settled.
    await Promise.allSettled([run?.done, heard]);
    job.stats.fetchedBytes += run?.fetched() ?? 0;
    await sound.close();
    await Promise.all(
      [soundFolder, run?.uploadFolder].map(
        (each) => each && rm(each, { recursive: true, force: true }).catch(() => {}),
      ),
    );
  }
}

interface RunOptions {
  readonly folder: string;
  readonly segments: VodSegments;
  readonly from: number;
  readonly signal: AbortSignal;
  readonly sound: SoundStore;
  readonly hearing: Hearing;
}

/** The frames of the run before have had their time. */
async function startRun(job: HighlightsJob, { folder, segments, from, signal, sound, hearing }: RunOptions) {
  const { media, waits } = job.shop;
  // Has to come before the count goes up, since the folder to remove is named after the current
  // count.
  await removeLastRun(job);
  job.runs += 1;
  const run = await media.decode({
    segments,
    from,
    folder: join(folder, `run-${job.runs}`),
    signal,
    onSound: sound.push,
    before: async ({ start }) => {
      await untilNotHeld(job);
      // Keeps the fetching at most `fetchAhead` seconds ahead of the hearing, which bounds the
      // sound and frames waiting on disk.
      while (start > hearing.heardUpTo() + waits.fetchAhead) await sleep(TICK_MS, undefined, { signal });
    },
    renew: async () => ((await lookVodUpAgain(job, new Error('an address is gone'))) ? readStretch(job) : null),
  });
  job.kept = run;
  return run;
}

/**
 * Also called when a VOD is handed back. Without a folder there is nothing to remove, and a
 * missing run is no error.
 */
export async function removeLastRun(job: HighlightsJob) {
  job.kept = null;
  if (job.folder) await rm(join(job.folder, `run-${job.runs}`), { recursive: true, force: true }).catch(() => {});
}

interface PartsWork {
  readonly run: DecodeRun;
  readonly sound: SoundStore;
  readonly hearing: Hearing;
  readonly signal: AbortSignal;
  readonly tick: () => void;
}

/** Hears the parts in their order, and sends each as soon as it is whole. */
async function hearParts(job: HighlightsJob, { parts, speech }: PartsOrder, work: PartsWork) {
  const { run, sound, hearing, signal, tick } = work;
  const last = Math.max(...parts);
  // Goes through the gaps too: with parts 2 and 4 wanted, the sound of part 3 is waited for and
  // forgotten, but not heard.
  for (let part = Math.min(...parts); part <= last; part += 1) {
    const isAsked = parts.includes(part);
    const words: PartWord[] = [];
    const partEnd = (part + 1) * PART_SECONDS;
    for (let from = part * PART_SECONDS; from < partEnd; from += PIECE_SECONDS) {
      // Waits for the overlap as well, so that a word running over the end of the piece is heard
      // whole. The end of the sound also ends the wait.
      await sound.reach(from + PIECE_SECONDS + OVERLAP_SECONDS, signal);
      const to = sound.isComplete() ? Math.min(from + PIECE_SECONDS, sound.loudEnd()) : from + PIECE_SECONDS;
      if (to <= from) break;
      if (isAsked) {
        const readFrom = Math.max(sound.start, from - OVERLAP_SECONDS);
        const samples = await sound.read(readFrom, Math.min(sound.reached(), to + OVERLAP_SECONDS));
        const heard = await hearPiece(job, speech, samples, signal, hearing.noteBegin);
        // The model counts from the first sample it gets, which lies at `readFrom` and not at
        // `from`.
        const said = heard.map(({ text, start, end }) => partWord(text, start + readFrom, end + readFrom));
        // Words in an overlap are heard twice, and kept by the piece in which they begin. With
        // `to` at 3600, a word at 3599.996 is rounded to 3600 and left to the next piece.
        words.push(...said.filter(({ s }) => s >= from && s < to));
      }
      // Noted for skipped pieces too, with no seconds: otherwise the fetching would wait for them
      // forever.
      hearing.noteHeard(to, isAsked ? to - from : 0);
      tick();
    }
    // Sound that ends exactly at the end of the part makes it the last, so no empty part follows.
    const isLast = sound.isComplete() && sound.loudEnd() <= partEnd;
    if (isAsked) await sendPart(job, { part, isLast, words, sound, run, speech, signal });
    // Removes the hours before this one; its own sound stays, because the next part begins reading
    // in the overlap.
    await sound.forget(part);
    if (isLast) break;
  }
}

type Hearing = ReturnType<typeof trackHearing>;

/** Keeps count of what was heard, for the progress and the time left. */
function trackHearing(job: HighlightsJob, { parts, progress }: PartsOrder) {
  const span = stretchSeconds(job);
  // For 9000 seconds with parts 1 and 2 wanted, that is 3600 + 1800 = 5400 to hear, and the other
  // 3600 count as heard before.
  const toHear = parts.reduce((sum, part) => sum + clamp(span - part * PART_SECONDS, 0, PART_SECONDS), 0);
  const heardBefore = Math.max(0, span - toHear);
  const since = workingTime(job);
  const pieces: { at: number; seconds: number }[] = [];
  let service = progress;
  let heard = 0;
  let heardUpTo = partFrom(Math.min(...parts));
  let began: number | null = null;

  const progressAt = (fetched: number, heardSeconds: number) => {
    const length = Math.max(1, span);
    return findingProgress({ fetched: fetched / length, heard: (heardBefore + heardSeconds) / length }, service);
  };
  // Until the sound is complete the expected length counts, or what has come when that is more, so
  // the share can't go above 1.
  const totalOf = (sound: SoundStore) => (sound.isComplete() ? sound.reached() : Math.max(sound.reached(), span));

  return {
    progressAt,
    whole: () => findingProgress({ fetched: 1, heard: 1 }, service),
    // The share is taken of the real total and scaled to `span`, so complete sound counts as fully
    // fetched even when it is shorter than expected.
    progress: (sound: SoundStore) => progressAt((sound.reached() / Math.max(1, totalOf(sound))) * span, heard),
    left: (sound: SoundStore) => {
      // Counted from where this run's sound starts, so that the speed of fetching rests on what
      // was fetched since `since`.
      const fetch = { done: sound.reached() - sound.start, total: totalOf(sound) - sound.start, since };
      return highlightsTimeLeft({ toHear, heard, began, pieces, fetch, now: workingTime(job) });
    },
    heardUpTo: () => heardUpTo,
    lastLanded: () => pieces.at(-1)?.at ?? null,
    noteService: (next: number) => {
      service = next;
    },
    noteBegin: () => {
      // Only the first start counts; later pieces and repeated tries leave it as it is.
      began ??= workingTime(job);
    },
    /** Pieces that nobody asked for take no time. */
    noteHeard: (to: number, seconds: number) => {
      heardUpTo = to;
      heard += seconds;
      if (seconds > 0) pieces.push({ at: workingTime(job), seconds });
    },
  };
}

import { readFile, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import {
  FRAMES_PER_PART,
  MAX_FRAME_BYTES,
  MAX_WORDS_PER_PART,
  PART_SECONDS,
} from '../../../shared/highlights/limits.ts';
import type { PartWord } from '../../../shared/highlights/service-requests.ts';
import { ServiceRefusedError } from '../client/service-errors.ts';
import type { DecodeRun } from '../decoding/decode-vod.ts';
import { toFloat16 } from '../decoding/loudness.ts';
import { framesInPart, wordsBetween } from '../decoding/part-times.ts';
import type { SoundStore } from '../decoding/sound-store.ts';
import type { HighlightsJob } from '../job/job.ts';
import { languageOf } from '../job/languages.ts';
import type { Speech } from '../job/workshop.ts';
import { PreparedElsewhereError, WrongLengthError } from './errors.ts';

interface PreparedPart {
  readonly part: number;
  /** The VOD ends in it. */
  readonly isLast: boolean;
  readonly words: readonly PartWord[];
  readonly sound: SoundStore;
  readonly run: DecodeRun;
  readonly speech: Speech;
  readonly signal: AbortSignal;
}

/** Sends an hour of the VOD: its words, its loudness and its frames. */
export async function sendPart(job: HighlightsJob, prepared: PreparedPart) {
  const { part, isLast, sound, run, speech, signal } = prepared;
  const from = part * PART_SECONDS;
  const to = isLast ? sound.loudEnd() : from + PART_SECONDS;
  const first = part * FRAMES_PER_PART - run.firstFrame;
  const count = framesInPart(part, to, isLast);
  const files = Array.from({ length: count }, (_, frame) => join(run.uploadFolder, `${first + frame}.jpg`));
  await waitForFrames(files, run, isLast, signal);
  const frames = await Promise.all(files.map(readFrame));
  // A hearing that goes round in circles must not cost the whole VOD.
  const words = wordsBetween(prepared.words, from, to).slice(0, MAX_WORDS_PER_PART);
  const meta = {
    last: isLast,
    wordsModel: speech.modelFor(languageOf(job)),
    words,
    loud: sound.loudness(from, to).map(toFloat16),
    frames: frames.map(({ length }) => length),
  };
  const joined = new Uint8Array(Buffer.concat(frames));
  await job.shop.api.putPart(job.vod.key, part, meta, joined, signal).catch(sayWhy);
  job.stats.parts += 1;
  job.stats.words += words.length;
  await Promise.all(files.map((file) => rm(file, { force: true })));
}

const FRAMES_LOOK_MS = 500;

/** The sound may be ahead of the pictures. */
async function waitForFrames(files: readonly string[], run: DecodeRun, isLast: boolean, signal: AbortSignal) {
  const last = isLast ? undefined : files.at(-1);
  while (!run.framesDone() && !(last && (await stat(last).catch(() => null)))) {
    await sleep(FRAMES_LOOK_MS, undefined, { signal });
  }
}

/** What is missing or too large is sent as nothing, for every frame to keep its place. */
async function readFrame(file: string): Promise<Buffer> {
  const bytes = await readFile(file).catch(() => Buffer.alloc(0));
  return bytes.length > MAX_FRAME_BYTES ? Buffer.alloc(0) : bytes;
}

function sayWhy(error: unknown): never {
  if (!(error instanceof ServiceRefusedError)) throw error;
  if (error.reason === 'bad_length') throw new WrongLengthError(error.message);
  if (isTakenFrom(error)) throw new PreparedElsewhereError(error.message);
  throw error;
}

/** The service wants it from somebody else, or not any more. */
export const isTakenFrom = (error: unknown) =>
  error instanceof ServiceRefusedError && [403, 404, 409].includes(error.status);

/*
 * Measures at intervals how far the sound of one open recording lies behind that of the first, and
 * passes the result on as a correction. A round picks a pair, finds a stretch that both have
 * recorded, reads the two sounds and compares them in a worker thread. The turn outlives the
 * round, so the others are taken one after another.
 */
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import type { Recording } from '../buffer/recording.ts';
import { openStreams } from '../streams/open-streams.ts';
import { commonStretch } from './common-stretch.ts';
import { keepCorrectionsOf, learnCorrection } from './sound-corrections.ts';
import { soundOf } from './sound-of.ts';

const EVERY_MS = 10_000;

let turn = 0;
let measuring = false;

/** Finds out by how much streams that let the same be heard are apart: one pair after the other. */
export function startSoundSync() {
  setInterval(async () => {
    // A round may outlast the interval; ticks that come meanwhile are dropped.
    if (measuring) return;
    measuring = true;
    // Caught here, a failure still lets measuring be reset, or no further round would start.
    await measureNext().catch((error) => console.warn('[sound-sync]', error));
    measuring = false;
  }, EVERY_MS).unref();
}

async function measureNext() {
  const recordings = openStreams().flatMap(({ recording }) => recording ?? []);
  // Comes before any early return, so that closed streams are forgotten even when there is no pair
  // left to measure.
  keepCorrectionsOf(recordings.map(({ stream }) => stream.id));
  const [longest, ...others] = recordings;
  // With two others, turns 0, 1 and 2 take the first, the second and the first again.
  const other = others[turn++ % Math.max(1, others.length)];
  if (!longest || !other) return;
  const stretch = commonStretch(longest.saved, other.saved);
  if (!stretch) return;
  const { start, end } = stretch;
  const sounds = await Promise.all([longest, other].map((recording) => heard(recording, start, end)));
  const [first, second] = sounds;
  const shift = first && second ? await compare(first, second) : null;
  // The stream may have closed during the measurement; learning its shift now would bring back an
  // entry already forgotten.
  const isOpen = openStreams().some(({ recording }) => recording === other);
  if (shift !== null && isOpen) learnCorrection(other.stream.id, shift);
}

async function heard({ saved, files }: Recording, start: number, end: number) {
  const letGo = files.hold(start, end);
  try {
    // The await matters: without it, finally would let go of the files while they are still being
    // read.
    return await soundOf(saved, files.folder, start, (end - start) / 1000);
  } finally {
    letGo();
  }
}

/** By how many ms the second sound is late; null where they share nothing. */
function compare(first: Float32Array, second: Float32Array): Promise<number | null> {
  const worker = new Worker(join(import.meta.dirname, 'sound-shift.js'));
  return new Promise<number | null>((resolve, reject) => {
    worker.once('message', resolve);
    worker.once('error', reject);
    // Without this, a worker that ends silently would leave measuring set for good. After an
    // answer the rejection has no effect.
    worker.once('exit', () => reject(new Error('the comparison ended without an answer')));
    // The buffers are moved, not copied, so neither sound can be used here afterwards.
    worker.postMessage([first, second], [first.buffer as ArrayBuffer, second.buffer as ArrayBuffer]);
  }).finally(() => worker.terminate());
}

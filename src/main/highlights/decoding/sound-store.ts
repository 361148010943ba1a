import { type FileHandle, mkdir, open, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { clamp } from '../../../shared/clamp.ts';
import { LOUD_PER_SECOND, PART_SECONDS } from '../../../shared/highlights/limits.ts';
import { createLoudnessMeter, SOUND_RATE } from './loudness.ts';

/** An hour of sound has a file of its own. */
const CHUNK = PART_SECONDS * SOUND_RATE;

interface ChunkFile {
  readonly path: string;
  readonly handle: FileHandle;
  /** The number of its first sample, counted from the beginning of the VOD. */
  readonly first: number;
}

export type SoundStore = ReturnType<typeof createSoundStore>;

/** Keeps the sound of a VOD on disk until it was heard. `start` is the second at which it begins. */
export function createSoundStore(folder: string, start: number) {
  const origin = Math.round(start * SOUND_RATE);
  const meter = createLoudnessMeter();
  const files = new Map<number, ChunkFile>();
  const waiting = new Set<() => void>();
  let count = 0;
  let isComplete = false;
  let isClosed = false;
  let writing: Promise<void> = Promise.resolve();
  let failure: unknown = null;

  const reached = () => start + count / SOUND_RATE;

  function wake() {
    for (const look of waiting) look();
  }

  /** The stretch from one sample to another, hour by hour. */
  function* chunksOf(from: number, to: number) {
    for (let at = from; at < to; ) {
      const chunk = Math.floor(at / CHUNK);
      const end = Math.min(to, (chunk + 1) * CHUNK);
      yield { chunk, from: at, to: end };
      at = end;
    }
  }

  async function fileFor(chunk: number, first: number): Promise<ChunkFile> {
    const known = files.get(chunk);
    if (known) return known;
    await mkdir(folder, { recursive: true });
    const path = join(folder, `sound-${chunk}.raw`);
    const file = { path, handle: await open(path, 'w+'), first };
    files.set(chunk, file);
    return file;
  }

  async function write(samples: Int16Array, first: number) {
    for (const { chunk, from, to } of chunksOf(first, first + samples.length)) {
      const file = await fileFor(chunk, from);
      const piece = samples.subarray(from - first, to - first);
      const bytes = new Uint8Array(piece.buffer, piece.byteOffset, piece.byteLength);
      await file.handle.write(bytes, 0, bytes.length, 2 * (from - file.first));
    }
  }

  return {
    start,
    push: (samples: Float32Array) => {
      if (isClosed) return;
      meter.push(samples);
      const first = origin + count;
      const whole = wholeNumbers(samples);
      count += samples.length;
      writing = writing
        .then(() => write(whole, first))
        .catch((error) => {
          failure ??= error;
        });
      wake();
    },
    /** No more will come. */
    end: () => {
      isComplete = true;
      wake();
    },
    reached,
    isComplete: () => isComplete,
    /** Waits until the sound is there up to a time, or ends before it. */
    reach: (time: number, signal: AbortSignal) =>
      new Promise<void>((resolve, reject) => {
        const stop = () => {
          waiting.delete(look);
          signal.removeEventListener('abort', look);
        };
        const look = () => {
          if (!signal.aborted && !isComplete && reached() < time) return;
          stop();
          if (signal.aborted) reject(signal.reason);
          else resolve();
        };
        waiting.add(look);
        signal.addEventListener('abort', look);
        look();
      }),
    /** What was forgotten is silent. */
    read: async (from: number, to: number): Promise<Int16Array> => {
      await writing;
      if (failure) throw failure;
      const [first, last] = [from, to].map((time) => clamp(Math.round(time * SOUND_RATE), origin, origin + count)) as [
        number,
        number,
      ];
      const samples = new Int16Array(Math.max(0, last - first));
      const bytes = new Uint8Array(samples.buffer);
      for (const piece of chunksOf(first, last)) {
        const file = files.get(piece.chunk);
        if (!file) continue;
        const length = 2 * (piece.to - piece.from);
        await file.handle.read(bytes, 2 * (piece.from - first), length, 2 * (piece.from - file.first));
      }
      return samples;
    },
    /** In decibels, each for half a second. */
    loudness: (from: number, to: number): readonly number[] => {
      const place = (time: number) => Math.max(0, Math.round((time - start) * LOUD_PER_SECOND));
      return meter.values.slice(place(from), place(to));
    },
    /** How far the loudness is known. */
    loudEnd: () => start + meter.values.length / LOUD_PER_SECOND,
    /** Deletes the hours before a part. */
    forget: async (part: number) => {
      await writing;
      for (const [chunk, { path, handle }] of files) {
        if (chunk >= part) continue;
        files.delete(chunk);
        await handle.close();
        await rm(path, { force: true });
      }
    },
    /** The files stay, for whoever removes the folder. */
    close: async () => {
      isClosed = true;
      await writing;
      await Promise.all([...files.values()].map(({ handle }) => handle.close().catch(() => {})));
      files.clear();
    },
  };
}

function wholeNumbers(samples: Float32Array): Int16Array {
  const whole = new Int16Array(samples.length);
  for (let place = 0; place < samples.length; place += 1) {
    whole[place] = clamp(Math.round((samples[place] as number) * 32_768), -32_768, 32_767);
  }
  return whole;
}

import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { type DecodeRun, KEPT_FRAME_EVERY } from '../decoding/decode-vod.ts';
import type { KeptFrames } from './picture-times.ts';

/** The frames that a run left; null when there are none. */
export async function keptFrames(run: Pick<DecodeRun, 'keptFolder' | 'keptStart'> | null): Promise<KeptFrames | null> {
  if (!run) return null;
  const names = await readdir(run.keptFolder).catch(() => []);
  const numbers = names
    .flatMap((name) => /^(\d+)\.jpg$/.exec(name)?.[1] ?? [])
    .map(Number)
    .sort((one, other) => one - other);
  if (numbers.length === 0) return null;
  return {
    times: numbers.map((number) => run.keptStart + KEPT_FRAME_EVERY * number),
    files: numbers.map((number) => join(run.keptFolder, `${number}.jpg`)),
  };
}

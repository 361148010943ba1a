import { execFileSync } from 'node:child_process';
import { onlyMedia } from '../../src/shared/render/only-media.ts';

/** Red, green and blue of each pixel. */
export interface Picture {
  readonly w: number;
  readonly h: number;
  readonly data: Uint8Array;
}

/** The pictures that FFmpeg makes of an input, all in one size. */
export function readPictures(
  input: readonly string[],
  filters: string,
  w: number,
  h: number,
  count: number,
): Picture[] {
  const quiet = ['-nostdin', '-v', 'error', '-threads', '2'];
  const args = [...quiet, ...onlyMedia(input), '-vf', filters, '-frames:v', `${count}`, '-an'];
  const raw = execFileSync('ffmpeg', [...args, '-f', 'rawvideo', '-pix_fmt', 'rgb24', '-'], { maxBuffer: 2 ** 31 - 1 });
  const size = 3 * w * h;
  return Array.from({ length: Math.floor(raw.length / size) }, (_, place) => ({
    w,
    h,
    data: raw.subarray(place * size, (place + 1) * size),
  }));
}

/** Copies the nearest pixel of a picture; outside of it the last one goes on. */
export function copyPixel(from: Picture, x: number, y: number, to: Uint8Array, at: number) {
  const column = Math.min(from.w - 1, Math.max(0, Math.round(x)));
  const row = Math.min(from.h - 1, Math.max(0, Math.round(y)));
  const source = 3 * (row * from.w + column);
  to[at] = from.data[source];
  to[at + 1] = from.data[source + 1];
  to[at + 2] = from.data[source + 2];
}

/** The same numbers for the same seed. */
export function dice(seed: number) {
  let state = seed;
  const next = () => {
    state = (Math.imul(state, 1_103_515_245) + 12_345) & 0x7fffffff;
    return state / 0x80000000;
  };
  const between = (least: number, most: number) => least + Math.floor(next() * (most - least + 1));
  const oneOf = <Item>(items: readonly Item[]): Item => items[between(0, items.length - 1)];
  return { next, between, oneOf, chance: (share: number) => next() < share };
}
export type Dice = ReturnType<typeof dice>;

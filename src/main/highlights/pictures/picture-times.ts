import { clamp } from '../../../shared/clamp.ts';
import { KEPT_FRAME_EVERY } from '../decoding/decode-vod.ts';

/** Which moments a highlight's picture of six shows. Times are in seconds. */

const OFFSETS = [-15, -9, -3, 3, 9, 15];

/** Around a moment, inside the VOD. */
export const timesAround = (time: number, end = Number.POSITIVE_INFINITY): number[] =>
  OFFSETS.map((offset) => clamp(time + offset, 0, Math.max(0, end - 0.5)));

/** The middles of six equal parts of a span. */
export const timesWithin = (start: number, end: number): number[] =>
  OFFSETS.map((_, part) => start + ((end - start) * (part + 0.5)) / OFFSETS.length);

/** The place of the time that is nearest; between two that are equally near, the earlier one. */
export function nearestPlace(times: readonly number[], time: number): number {
  const after = times.findIndex((each) => each >= time);
  const found = after < 0 ? times.length - 1 : after;
  const [before, at] = [times[found - 1], times[found]];
  return before !== undefined && at !== undefined && time - before <= at - time ? found - 1 : found;
}

/** Frames that were kept on disk. */
export interface KeptFrames {
  /** In their order. */
  readonly times: readonly number[];
  readonly files: readonly string[];
}

/** The kept frames nearest to the moments; null unless they reach from the first to the last of them. */
export function keptFilesAt({ times, files }: KeptFrames, moments: readonly number[]): string[] | null {
  const [first, last] = [times[0], times.at(-1)];
  if (first === undefined || last === undefined) return null;
  if (Math.min(...moments) < first - KEPT_FRAME_EVERY || Math.max(...moments) > last + KEPT_FRAME_EVERY) return null;
  return moments.map((moment) => files[nearestPlace(times, moment)] ?? '');
}

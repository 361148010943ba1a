import { FRAME_HEIGHT, FRAME_WIDTH } from '../frames/frame.ts';

const ROW = FRAME_WIDTH + 1;

/** For each corner the sum of everything above and left of it: any box then costs four reads. */
export type Integral = Float64Array | Int32Array;

function fill<Sums extends Integral>(sums: Sums, map: ArrayLike<number>): Sums {
  for (let y = 0, at = 0; y < FRAME_HEIGHT; y++) {
    let row = 0;
    for (let x = 0, sum = (y + 1) * ROW + 1; x < FRAME_WIDTH; x++, at++, sum++) {
      row += map[at];
      sums[sum] = sums[sum - ROW] + row;
    }
  }
  return sums;
}

export const integralOfMask = (mask: Uint8Array) => fill(new Int32Array(ROW * (FRAME_HEIGHT + 1)), mask);
export const integralOf = (map: Float32Array) => fill(new Float64Array(ROW * (FRAME_HEIGHT + 1)), map);

/** The sum over a box; the right column and the bottom row lie outside. */
export const boxSum = (sums: Integral, x0: number, y0: number, x1: number, y1: number): number =>
  sums[y1 * ROW + x1] - sums[y0 * ROW + x1] - sums[y1 * ROW + x0] + sums[y0 * ROW + x0];

export const boxMean = (sums: Integral, x0: number, y0: number, x1: number, y1: number): number =>
  boxSum(sums, x0, y0, x1, y1) / Math.max((x1 - x0) * (y1 - y0), 1);

import { f32 } from './rounding.ts';

const BLOCK = 128;

/**
 * Adds in pairs of halves, as numeric libraries do: it loses less than a plain loop, and every sum is rounded to
 * single precision, so that all machines agree.
 */
export function pairwiseSumF32(values: ArrayLike<number>, start = 0, count = values.length): number {
  if (count > BLOCK) {
    const half = Math.floor(count / 2);
    const first = half - (half % 8);
    return f32(pairwiseSumF32(values, start, first) + pairwiseSumF32(values, start + first, count - first));
  }
  let sum = 0;
  let done = 0;
  if (count >= 8) {
    const lanes = new Float32Array(8);
    for (let lane = 0; lane < 8; lane++) lanes[lane] = values[start + lane];
    for (done = 8; done + 8 <= count; done += 8) {
      for (let lane = 0; lane < 8; lane++) lanes[lane] += values[start + done + lane];
    }
    const [a, b, c, d, e, f, g, h] = lanes;
    sum = f32(f32(f32(a + b) + f32(c + d)) + f32(f32(e + f) + f32(g + h)));
  }
  for (; done < count; done++) sum = f32(sum + values[start + done]);
  return sum;
}

export const pairwiseMeanF32 = (values: ArrayLike<number>) => f32(pairwiseSumF32(values) / values.length);

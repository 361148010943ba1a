import { LOUD_PER_SECOND } from '../../../shared/highlights/limits.ts';

/** Samples in a second of sound that is heard. */
export const SOUND_RATE = 16_000;
const BLOCK = SOUND_RATE / LOUD_PER_SECOND;

const single = Math.fround;

/**
 * Adds up in single precision, in the order in which the service's own tools add: the last digits of a sum depend on it.
 */
export function pairwiseSum(values: Float32Array, first = 0, count = values.length): number {
  const at = (place: number) => values[first + place] as number;
  if (count < 8) {
    let sum = 0;
    for (let place = 0; place < count; place += 1) sum = single(sum + at(place));
    return sum;
  }
  if (count > 128) {
    const half = count >> 1;
    const left = half - (half % 8);
    return single(pairwiseSum(values, first, left) + pairwiseSum(values, first + left, count - left));
  }
  let [s0, s1, s2, s3, s4, s5, s6, s7] = [at(0), at(1), at(2), at(3), at(4), at(5), at(6), at(7)];
  let place = 8;
  for (; place < count - (count % 8); place += 8) {
    s0 = single(s0 + at(place));
    s1 = single(s1 + at(place + 1));
    s2 = single(s2 + at(place + 2));
    s3 = single(s3 + at(place + 3));
    s4 = single(s4 + at(place + 4));
    s5 = single(s5 + at(place + 5));
    s6 = single(s6 + at(place + 6));
    s7 = single(s7 + at(place + 7));
  }
  let sum = single(single(single(s0 + s1) + single(s2 + s3)) + single(single(s4 + s5) + single(s6 + s7)));
  for (; place < count; place += 1) sum = single(sum + at(place));
  return sum;
}

const FLOOR = single(1e-12);

/** In decibels; silence is -120. */
function blockLoudness(squares: Float32Array): number {
  const mean = single(pairwiseSum(squares) / BLOCK);
  return single(20 * single(Math.log10(single(Math.sqrt(single(mean + FLOOR))))));
}

/** Measures each half second of a sound as it arrives. */
export function createLoudnessMeter() {
  const squares = new Float32Array(BLOCK);
  let filled = 0;
  const values: number[] = [];
  return {
    values: values as readonly number[],
    push: (samples: Float32Array) => {
      // An iterator would take half of the time.
      for (let place = 0; place < samples.length; place += 1) {
        const sample = samples[place] as number;
        squares[filled] = sample * sample;
        filled += 1;
        if (filled < BLOCK) continue;
        values.push(blockLoudness(squares));
        filled = 0;
      }
    },
  };
}

/** The nearest number of half precision. */
export function toFloat16(value: number): number {
  const size = Math.abs(value);
  if (size === 0 || !Number.isFinite(value)) return value;
  if (size >= 65_520) return Math.sign(value) * Number.POSITIVE_INFINITY;
  let exponent = Math.floor(Math.log2(size));
  // The logarithm may be off by a hair.
  if (2 ** exponent > size) exponent -= 1;
  if (2 ** (exponent + 1) <= size) exponent += 1;
  const step = 2 ** (Math.max(exponent, -14) - 10);
  const steps = size / step;
  const below = Math.floor(steps);
  const over = steps - below;
  const isUp = over > 0.5 || (over === 0.5 && below % 2 === 1);
  return Math.sign(value) * (below + (isUp ? 1 : 0)) * step;
}

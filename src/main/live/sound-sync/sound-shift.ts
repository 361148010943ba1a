import { transform } from './fourier.ts';

/** Samples a second of the sounds that are compared. */
export const SHIFT_RATE = 8000;

const FURTHEST_SECONDS = 15;
/** Voices lie there, and games too; outside is hum and hiss. */
const LOWEST_HZ = 100;
const HIGHEST_HZ = 3400;
/** So far above the usual level stands what two sounds have in common; unrelated ones reach 5. */
const LEAST_PEAK = 20;
/** Friends in a call hear each other late, each by as much: that gives two peaks around the truth. */
const TWIN_SHARE = 0.6;
const TWIN_SECONDS = [0.02, 1.5] as const;

/**
 * By how many ms the second sound comes later than the first; null where they have nothing in common. All frequencies
 * count alike, so that talk is found under two different games, where loudness would tell nothing.
 */
export function soundShift(first: Float32Array, second: Float32Array): number | null {
  if (isSilent(first) || isSilent(second)) return null;
  const heights = likenessByShift(first, second);
  const usual = Math.sqrt(heights.reduce((sum, height) => sum + height * height, 0) / heights.length);
  const highest = highestOf(heights, () => true);
  if (!usual || (heights[highest] ?? 0) < LEAST_PEAK * usual) return null;
  const twin = highestOf(heights, (place) => {
    const apart = Math.abs(place - highest) / SHIFT_RATE;
    return apart > TWIN_SECONDS[0] && apart < TWIN_SECONDS[1];
  });
  const isTwin = (heights[twin] ?? 0) > Math.max(TWIN_SHARE * (heights[highest] ?? 0), LEAST_PEAK * usual);
  const place = isTwin ? (highest + twin) / 2 : highest;
  return (place / SHIFT_RATE - FURTHEST_SECONDS) * 1000;
}

const isSilent = (sound: Float32Array) => !sound.some((value) => Math.abs(value) > 0.001);

function highestOf(heights: Float64Array, counts: (place: number) => boolean): number {
  let highest = -1;
  for (let place = 0; place < heights.length; place += 1) {
    if ((highest < 0 || (heights[place] ?? 0) > (heights[highest] ?? 0)) && counts(place)) highest = place;
  }
  return highest;
}

/** How alike the sounds are at each shift, from the furthest back to the furthest on. */
function likenessByShift(first: Float32Array, second: Float32Array): Float64Array {
  const size = 2 ** Math.ceil(Math.log2(first.length + second.length));
  const [real, imaginary] = [new Float64Array(size), new Float64Array(size)];
  // Two real sounds go through one complex transform, and are told apart by its symmetry.
  real.set(first);
  imaginary.set(second);
  transform(real, imaginary);
  const [crossRe, crossIm] = [new Float64Array(size), new Float64Array(size)];
  for (let k = 1; k < size / 2; k += 1) {
    const frequency = (k * SHIFT_RATE) / size;
    if (frequency < LOWEST_HZ || frequency > HIGHEST_HZ) continue;
    const [a, b] = [real[k] as number, imaginary[k] as number];
    const [c, d] = [real[size - k] as number, imaginary[size - k] as number];
    const [firstRe, firstIm] = [a + c, b - d];
    const [secondRe, secondIm] = [b + d, c - a];
    const re = firstRe * secondRe + firstIm * secondIm;
    const im = firstRe * secondIm - firstIm * secondRe;
    const length = Math.hypot(re, im);
    if (length === 0) continue;
    // Mirrored, for the way back gives the conjugate.
    crossRe[k] = crossRe[size - k] = re / length;
    crossIm[k] = -im / length;
    crossIm[size - k] = im / length;
  }
  transform(crossRe, crossIm);
  const furthest = FURTHEST_SECONDS * SHIFT_RATE;
  return Float64Array.from({ length: 2 * furthest + 1 }, (_, index) => crossRe[(index - furthest + size) % size] ?? 0);
}

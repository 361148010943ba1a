/*
 * Interpolates linearly between the two sorted values around a percentile's place. The
 * single-precision path finds them in two counting passes over the float bits, first by the upper
 * and then by the lower 16 bits, and rounds each step of the interpolation to 32 bits. The other
 * path sorts a copy in double precision. The counters and the one-float buffer are shared between
 * calls, which works because nothing here awaits.
 */
import { f32 } from './rounding.ts';

/** Where a percentile lies between two neighbours of the sorted values. */
function placeOf(percent: number, count: number) {
  const place = (percent / 100) * (count - 1);
  const lower = Math.floor(place);
  return { lower, share: place - lower };
}

const halfCounts = new Uint32Array(1 << 16);
/** Floats in their order are whole numbers in that order, once the negative ones are turned around. */
const orderOf = (bits: number) => (bits & 0x80000000 ? ~bits : bits | 0x80000000) >>> 0;

/** The values at two neighbouring places of the order, by counting: sorting half a million floats takes too long. */
function neighboursAt(values: Float32Array, lower: number): [number, number] {
  const bits = new Uint32Array(values.buffer, values.byteOffset, values.length);
  halfCounts.fill(0);
  for (let i = 0; i < bits.length; i++) halfCounts[orderOf(bits[i]) >>> 16]++;
  let before = 0;
  let high = 0;
  // Stops at the upper half that holds the wanted place, with "before" counting the values under
  // it. For -7, -2, 0, 3 and place 1 that is the half of -2, with "before" at 1.
  for (; before + halfCounts[high] <= lower; high++) before += halfCounts[high];
  const upToHigh = before + halfCounts[high];

  halfCounts.fill(0);
  let next = 0xffffffff;
  for (let i = 0; i < bits.length; i++) {
    const order = orderOf(bits[i]);
    const half = order >>> 16;
    if (half === high) halfCounts[order & 0xffff]++;
    else if (half > high && order < next) next = order;
  }
  let low = 0;
  for (; before + halfCounts[low] <= lower; low++) before += halfCounts[low];
  const first = high * 65536 + low;
  if (lower + 1 >= values.length) return [floatOf(first), floatOf(first)];
  // A repeated value also fills the next place.
  if (lower + 1 < before + halfCounts[low]) return [floatOf(first), floatOf(first)];
  // The wanted value is the last one in its upper half, so its neighbour is the smallest value of
  // a higher half: in the example above, 0 follows -2.
  if (lower + 1 >= upToHigh) return [floatOf(first), floatOf(next)];
  do low++;
  while (halfCounts[low] === 0);
  return [floatOf(first), floatOf(high * 65536 + low)];
}

const oneFloat = new Float32Array(1);
const itsBits = new Uint32Array(oneFloat.buffer);
function floatOf(order: number): number {
  itsBits[0] = order >= 0x80000000 ? order - 0x80000000 : ~order;
  return oneFloat[0];
}

export function percentileF32(values: Float32Array, percent: number): number {
  const { lower, share } = placeOf(percent, values.length);
  const [a, b] = neighboursAt(values, lower);
  const gap = f32(b - a);
  return share >= 0.5 ? f32(b - f32(gap * f32(1 - share))) : f32(a + f32(gap * f32(share)));
}

export function percentile(values: ArrayLike<number>, percent: number): number {
  const sorted = Float64Array.from(values).sort();
  const { lower, share } = placeOf(percent, sorted.length);
  const a = sorted[lower];
  const b = sorted[Math.min(lower + 1, sorted.length - 1)];
  return share >= 0.5 ? b - (b - a) * (1 - share) : a + (b - a) * share;
}

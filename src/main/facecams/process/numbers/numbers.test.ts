/*
 * Holds the rounding, summing, percentile and slot-order helpers to stored results and to a few
 * hand-picked cases. Sums and percentiles are compared with toBe, so a result that is one bit off
 * fails.
 */
import { expect, test } from 'vitest';
import golden from './golden-values.json' with { type: 'json' };
import { hashSetOrder } from './hash-order.ts';
import { percentile, percentileF32 } from './percentiles.ts';
import { f32, roundDecimalF32, roundHalfEven, roundHalfEvenTo } from './rounding.ts';
import { pairwiseSumF32 } from './sums.ts';

test('sums and percentiles are those of a numeric library, to the last bit', () => {
  for (const { values, sumF32, percentilesF32, percentile90 } of golden.sums) {
    const floats = Float32Array.from(values);
    expect(pairwiseSumF32(floats)).toBe(sumF32);
    expect(percentile(values, 90)).toBe(percentile90);
    for (const [percent, expected] of Object.entries(percentilesF32)) {
      expect(percentileF32(floats, Number(percent))).toBe(expected);
    }
  }
  // Sorted, these are -7, -2, 0 and 3; the 50th percentile lies at place 1.5, halfway from -2 to
  // 0. The signs are mixed, so the turned order of negative bits must hold.
  expect(percentileF32(Float32Array.of(3, -2, 0, -7), 50)).toBe(-1);
});

test('distinct values stand in the order of their slots', () => {
  for (const { values, order } of golden.sets) expect(hashSetOrder(values)).toEqual(order);
});

test.each([
  [0.0625, 3, 0.062],
  [0.0635, 3, 0.064],
  [2.675, 2, 2.67],
  [-1.5, 0, -2],
  [2.5, 0, 2],
  [1.25, 1, 1.2],
  [Number.NEGATIVE_INFINITY, 3, Number.NEGATIVE_INFINITY],
])('%d to %d decimals is %d', (value, places, rounded) => {
  expect(roundHalfEvenTo(value, places)).toBe(rounded);
});

test('whole numbers take halves to the even neighbour', () => {
  // For -2.5 the floor is -3, which is odd, so the half goes up to -2.
  expect([2.5, 3.5, -2.5, 2.4, -0.6].map(roundHalfEven)).toEqual([2, 4, -2, 2, -1]);
  expect(roundDecimalF32(0.12345, 3)).toBe(f32(0.123));
});

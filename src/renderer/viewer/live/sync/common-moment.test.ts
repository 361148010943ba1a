/*
 * Checks the arithmetic of the common moment with plain numbers, without a clock or a player.
 */
import { expect, test } from 'vitest';
import { commonPace, playsForItself, rememberPace, safePace, steer } from './common-moment.ts';

test('a stream keeps the pace of its best playlists, so that one held up for a while changes nothing', () => {
  let paces = [10_000, 9_990];
  // The five paces kept still hold 10,000, so the safe one is 10,000 - 3 × 2000 = 4000.
  for (const heldUp of [4_000, 5_000, 9_995]) paces = rememberPace(paces, heldUp);
  expect(safePace(paces, 2000)).toBe(4000);
  // Five more push out the old best: 7000 - 6000 = 1000.
  for (const later of [7_000, 7_000, 7_000, 7_000, 7_000]) paces = rememberPace(paces, later);
  expect(safePace(paces, 2000)).toBe(1000);
});

// 4400 is 1400 off and changes nothing, 4600 is 1600 off and does; 5001 is 14,999 behind 20,000
// and still counts.
test.each([
  ['begins at the latest stream', null, [9000, 3000, 6000], 3000],
  ['stays where it is for a small change', 3000, [9000, 4400], 3000],
  ['moves for a large one', 3000, [9000, 4600], 4600],
  ['waits for nobody who is more than 15 s late', null, [20_000, 5001, 4999], 5001],
  ['ends with the last stream', 3000, [], null],
])('the common moment %s', (_, current, safe, expected) => {
  expect(commonPace(current, safe)).toBe(expected);
});

test('who is too late plays for itself', () => {
  expect([20_000, 5001, 4999].map((pace, _, all) => playsForItself(pace, all))).toEqual([false, false, true]);
});

// A correction that runs ends below 3 ms, or once the stream has overshot, as with -8 at 1.04.
test.each([
  [12, 1, 1],
  [13, 1, 1.04],
  [-13, 1, 0.96],
  [4, 1.04, 1.04],
  [2, 1.04, 1],
  [-8, 1.04, 1],
  [-4, 0.96, 0.96],
  [1, 0.96, 1],
])('%i ms behind at speed %f, a stream goes on at %f', (behind, speed, expected) => {
  expect(steer(behind, speed)).toBe(expected);
});

/*
 * Follows one place through being kept once, kept again and growing too old.
 */
import { expect, test } from 'vitest';
import { knownCamBoxes, mergePositions, type Position } from './positions.ts';

const cam = (left: number, kind: 'boxed' | 'greenscreen' = 'boxed') => ({
  box: [left, 0, left + 0.2, 0.2] as Position['box'],
  kind,
});
const DAY = 24 * 60 * 60;

test('a place is expected from the second time on, for ninety days', () => {
  const once = mergePositions([], [cam(0), cam(0, 'greenscreen')], 'a', 100);
  expect(once).toMatchObject([{ clips: 1, sources: 1 }, { kind: 'greenscreen' }]);
  expect(knownCamBoxes([], once, 100)).toEqual([]);
  const twice = mergePositions(once, [cam(0.01)], 'b', 200);
  // The first box stays as it was; the match at 0.01 raises the counts and the date.
  expect(twice[0]).toMatchObject({ ...cam(0), clips: 2, sources: 2, _sources: ['a', 'b'], last_seen: 200 });
  expect(knownCamBoxes([cam(0.5)], twice, 200)).toEqual([cam(0.5), cam(0)]);
  // At 0.02 the overlap is 0.18 / 0.22, about 0.8, so the chosen box stands for both.
  expect(knownCamBoxes([cam(0.02)], twice, 200)).toEqual([cam(0.02)]);
  expect(knownCamBoxes([], twice, 200 + 91 * DAY)).toEqual([]);
});

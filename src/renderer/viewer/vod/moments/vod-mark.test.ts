import { expect, test } from 'vitest';
import { clipSpan, edgeHere, markBetween, moveEdge } from './vod-mark.ts';

test.each([
  [100, 95, 3600, 95, 100],
  [50, 50.5, 3600, 50, 51],
  [299.8, 300, 300, 299, 300],
  [0, 1000, 3600, 400, 1000],
])('a mark between %d and %d of %d s', (one, other, duration, start, end) => {
  expect(markBetween(7, one, other, duration)).toEqual({ id: 7, start, end });
});

test.each([
  ['start', 250, 3600, 199, 200],
  ['end', 900, 3600, 100, 700],
  ['end', 900, 300, 100, 300],
] as const)('the %s dragged to %d of %d s', (edge, time, duration, start, end) => {
  expect(moveEdge({ id: 1, start: 100, end: 200 }, edge, time, duration)).toEqual({ id: 1, start, end });
});

test.each([
  ['start', 500, 500, 530],
  ['end', 50, 20, 50],
  ['end', 120, 100, 120],
] as const)('the %s set at the playhead, %d', (edge, at, start, end) => {
  expect(edgeHere({ id: 1, start: 100, end: 130 }, edge, at, 3600)).toEqual({ id: 1, start, end });
});

test('the Clip button takes the seconds before the playhead', () => {
  expect(clipSpan(20, 30, 3600)).toEqual({ start: 0, end: 30 });
  expect(clipSpan(100, 30, 3600)).toEqual({ start: 70, end: 100 });
});

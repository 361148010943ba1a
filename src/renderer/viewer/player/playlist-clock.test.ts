import { expect, test } from 'vitest';
import { type ClockSegment, clockAt, placeOf } from './playlist-clock.ts';

/** Three segments of 2 s; the sound of each begins 50 ms before its picture, and only the last two are loaded. */
const segments = [10_000, 12_000, 14_000].map((programDateTime, index) => {
  const start = 24.05 + 2 * index;
  const info = { startPTS: start, endPTS: start + 2, startDTS: start, endDTS: start + 2 };
  const loaded = index > 0;
  return { programDateTime, duration: 2, elementaryStreams: { video: loaded ? info : null } };
}) as unknown as ClockSegment[];

test.each([
  [24.5, null],
  [26.05, 12_000],
  [26.0499999, 12_000],
  [26, 11_950],
  [27.05, 13_000],
  [29.05, 15_000],
])('the clock at %f s says %s', (place, time) => {
  const shown = clockAt(segments, place);
  expect(shown === null ? null : Math.round(shown)).toBe(time);
});

test('a time has a place only where the playlist reaches', () => {
  expect([9_999, 10_000, 13_500, 15_999, 16_000].map((time) => placeOf(segments, time))).toEqual([
    null,
    0,
    3.5,
    5.999,
    null,
  ]);
});

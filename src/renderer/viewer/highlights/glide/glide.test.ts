/*
 * Pins down how the bar moves, at two layers: the single steps of glideStep, and the segments made
 * for a few seconds at a time. Both draw their stage from stageAfter, which plans the time left
 * once and takes the passed seconds off it.
 */
import { expect, test } from 'vitest';
import { finishSegment, type GlideSegment, nextSegment, segmentEasing } from './glide-segment.ts';
import { type GlidePoint, glideStep } from './glide-step.ts';
import { findingStage, plannedLeft } from './search-bar.ts';

const duration = 7200;
/**
 * The time left has no measured flag, so plannedLeft holds the 300 between its least and twice
 * that least.
 */
const stageAfter = (seconds: number) =>
  findingStage(0.824176, plannedLeft({ left: 300, slower: false }, duration, [], 0) - seconds, duration);

test('a bar moves evenly, and gains speed when the search is ahead of it', () => {
  const shown: number[] = [];
  let point: GlidePoint | null = null;
  for (let second = 0; second <= 10; second += 1) {
    // From second 3 the real value is far ahead, but speed may gain only 20% a second plus
    // 0.00001: 0.001034 becomes 0.001251, so 0.052067 goes to 0.053318.
    point = glideStep(point, second < 3 ? 0.05 : 0.2, second * 1000, stageAfter(second));
    shown.push(Number(point.shown.toFixed(6)));
  }
  expect(shown.filter((_, second) => second < 7 || second % 2 === 0)).toEqual([
    0.05, 0.051034, 0.052067, 0.053318, 0.054828, 0.05665, 0.058847, 0.064679, 0.072291,
  ]);
  // It is 0.2 ahead where 0.15 is allowed, so the aim is low, but speed falls by at most 8% a
  // second: 0.002 becomes 0.00184.
  const far = glideStep({ shown: 0.3, at: 0, speed: 0.002 }, 0.1, 1000, { end: 0.8, left: 100, step: 0.02 });
  expect(far.shown).toBeCloseTo(0.30184, 6);
  // With no time left known only the gap drives it: 0.4 / 16 is 0.025, capped at 0.015.
  const behind = glideStep({ shown: 0.2, at: 0, speed: null }, 0.6, 1000, { end: 1, left: null, step: 0.05 });
  expect(behind.shown).toBeCloseTo(0.215, 6);
});

const drawn = (segment: GlideSegment) => [
  Number(segment.from.toFixed(6)),
  Number(segment.to.toFixed(6)),
  segmentEasing(segment),
];

test('the curve of a few seconds is followed by the next without a break', () => {
  const first = nextSegment(null, 0, 0.05, stageAfter(0));
  expect(drawn(first)).toEqual([0.05, 0.055168, 'cubic-bezier(0.3333, 0.3333, 0.6667, 0.6667)']);
  // The same object has to come back, since GlideSpan starts a new transition for another one.
  expect(nextSegment(first, 3400, 0.2, stageAfter(3.4))).toBe(first);
  expect(drawn(nextSegment(first, 4000, 0.2, stageAfter(4)))).toEqual([
    0.054134,
    0.063561,
    'cubic-bezier(0.3333, 0.1827, 0.6667, 0.5321)',
  ]);
  expect(drawn(nextSegment(first, 7000, 0.2, stageAfter(7)))).toEqual([
    0.055168,
    0.058403,
    'cubic-bezier(0.3333, 0, 0.6667, 0.4217)',
  ]);
});

test.each([
  [0.9, 800],
  [0.98, 400],
  [0.5, 1000],
  [0.99995, undefined],
])('a bar at %d runs full in %s ms', (value, ms) => {
  const still = { from: value, to: value, at: 0, ms: 5000, startSpeed: 0, endSpeed: 0 };
  expect(finishSegment(still, 100)?.ms).toBe(ms);
});

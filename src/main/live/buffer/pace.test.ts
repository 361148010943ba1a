import { expect, test } from 'vitest';
import { createPace } from './pace.ts';

test('a slow line lowers the quality, and room on it raises it again, more rarely after a rise that failed', () => {
  let now = 1_000_000;
  const pace = createPace(() => now);
  const QUALITIES = 2;
  /** Segments of 2 s, one after the other; answers how many seconds it took until the quality changed. */
  const until = (lowered: number, took: number) => {
    const start = now;
    while (pace.lowered !== lowered && now - start < 1_000_000) {
      now += Math.max(2000, took);
      pace.fetched(took, 2000, QUALITIES);
    }
    return Math.round((now - start) / 1000);
  };
  expect(until(1, 2500)).toBeLessThan(15);
  expect(pace.struggling).toBe(false);
  const firstWait = until(0, 500);
  expect(firstWait).toBeGreaterThanOrEqual(60);
  expect(firstWait).toBeLessThan(80);
  expect(until(1, 2500)).toBeLessThan(15);
  expect(until(0, 500)).toBeGreaterThanOrEqual(120);

  until(1, 2500);
  for (let count = 0; count < 5; count += 1) pace.fetched(2500, 2000, QUALITIES);
  expect(pace.struggling).toBe(true);
});

test('of several streams on one line, one lowers its quality at a time', () => {
  let now = 3_000_000;
  const [first, second] = [createPace(() => now), createPace(() => now)];
  for (let count = 0; count < 5; count += 1) {
    now += 2500;
    first.fetched(2500, 2000, 3);
    second.fetched(2500, 2000, 3);
  }
  expect([first.lowered, second.lowered]).toEqual([1, 0]);
});

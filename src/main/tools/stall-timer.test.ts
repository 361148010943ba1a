/*
 * Drives the stall timer on a fake clock, which moves Date.now and the intervals together.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { stallTimer } from './stall-timer.ts';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test('tells once of work that no longer moves, and counts no time asleep', () => {
  const onStall = vi.fn();
  const timer = stallTimer(60_000, onStall);
  vi.advanceTimersByTime(55_000);
  timer.moved();
  vi.advanceTimersByTime(30_000);
  // Only the clock jumps here: the next look sees more than three intervals pass and skips them,
  // so the count ends at 55,000 of 60,000 ms.
  vi.setSystemTime(Date.now() + 8 * 3_600_000);
  vi.advanceTimersByTime(30_000);
  expect(onStall).not.toHaveBeenCalled();
  vi.advanceTimersByTime(300_000);
  expect(onStall).toHaveBeenCalledTimes(1);

  stallTimer(1000, onStall).stop();
  vi.advanceTimersByTime(300_000);
  expect(onStall).toHaveBeenCalledTimes(1);
});

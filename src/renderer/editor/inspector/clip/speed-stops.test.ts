/*
 * Checks the slider's stops: how many there are, which one a speed lands on and how a speed is
 * written.
 */
import { expect, test } from 'vitest';
import { formatSpeed, nearestStop, SPEED_STOPS } from './speed-stops.ts';

test('a speed between two stops stands at the slower one', () => {
  expect(SPEED_STOPS).toHaveLength(42);
  expect([0.1, 1.25, 1.26, 2.1, 10].map((speed) => SPEED_STOPS[nearestStop(speed)])).toEqual([0.1, 1.2, 1.3, 2, 10]);
  expect([1 / 3, 1.5, 10].map(formatSpeed)).toEqual(['0.33×', '1.5×', '10×']);
});

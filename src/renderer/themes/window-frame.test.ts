/*
 * Checks the mix by hand-sized numbers: 24 under 0.62 of black is 9.12, hence "09".
 */
import { expect, test } from 'vitest';
import { shaded } from './window-frame.ts';

test('the frame is the plane as seen under the backdrop', () => {
  expect(shaded('#18181b', 'rgba(0, 0, 0, 0.62)')).toBe('#09090a');
  expect(shaded('#18181b', 'rgba(0, 0, 0, 0.62)', 0.5)).toBe('#111113');
  expect(shaded('#18181b', 'color(srgb 0 0 0)')).toBeUndefined();
});

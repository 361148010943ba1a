import { expect, test } from 'vitest';
import { scrubbed, shownNumber, typedNumber, withinRules } from './number-entry.ts';

test('a drag moves a number by its step for each pixel, in whole units and within its limits', () => {
  const rules = { step: 0.25, min: 0, max: 12 };
  expect([4, -4, 3, 100, -100].map((travel) => scrubbed(10, travel, rules))).toEqual([11, 9, 11, 12, 0]);
  expect(scrubbed(0, -1, { step: 0.05, decimals: 1 })).toBe(-0.1);
});

test('a typed number is kept as exactly as it was typed, with a point or a comma', () => {
  expect(['12.345', '12,345', '', 'much', '1.2.3'].map(typedNumber)).toEqual([12.345, 12.345, 0, null, null]);
  expect(withinRules(12.345, { max: 12.34, decimals: 0 })).toBe(12.34);
});

test('a number just below 0 is no "-0"', () => {
  expect([shownNumber(-0.2), shownNumber(-0.26, 1), shownNumber(50.04, 1)]).toEqual(['0', '-0.3', '50.0']);
});

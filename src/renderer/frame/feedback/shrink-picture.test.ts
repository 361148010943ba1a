import { expect, test } from 'vitest';
import { fitWithin } from './shrink-picture.ts';

test('pictures are fitted, never enlarged', () => {
  expect(fitWithin(4000, 3000)).toEqual({ width: 1920, height: 1440 });
  expect(fitWithin(100, 50)).toEqual({ width: 100, height: 50 });
  expect(fitWithin(20_000, 1)).toEqual({ width: 1920, height: 1 });
});

import { expect, test } from 'vitest';
import { type CropBox, clampCrop, croppedAspect, dragCrop, isCropped, MIN_CROP, storedCrop } from './crop.ts';

const box: CropBox = [0.2, 0.2, 0.8, 0.8];

test('a crop counts once an edge lies clearly inside the picture', () => {
  expect(isCropped([0.000001, 0, 1, 1])).toBe(false);
  expect(isCropped([0.01, 0, 1, 1])).toBe(true);
  expect(storedCrop([0, 0, 1, 1])).toBeUndefined();
  expect(croppedAspect(16 / 9, [0.25, 0, 0.75, 1])).toBeCloseTo(8 / 9);
});

test('dragging keeps the box inside the picture and its edges apart', () => {
  expect(dragCrop(box, 'move', 0.5, 0)).toEqual([expect.closeTo(0.4), 0.2, 1, 0.8]);
  expect(dragCrop(box, 'nw', 0.9, 0.9)).toEqual([0.8 - MIN_CROP, 0.8 - MIN_CROP, 0.8, 0.8]);
  expect(dragCrop(box, 'e', -0.9, 0.9)).toEqual([0.2, 0.2, 0.2 + MIN_CROP, 0.8]);
});

test.each<CropBox>([
  [-1, -1, 2, 2],
  [0.9, 0.9, 0.1, 0.1],
  [1, 1, 1, 1],
  [0, 0, 0, 0],
])('any four numbers become a valid box: %d %d %d %d', (...numbers) => {
  const [left, top, right, bottom] = clampCrop(numbers);
  expect(Math.min(left, top)).toBeGreaterThanOrEqual(0);
  expect(Math.max(right, bottom)).toBeLessThanOrEqual(1);
  expect(Math.min(right - left, bottom - top)).toBeGreaterThan(MIN_CROP - 1e-9);
});

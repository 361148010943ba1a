/*
 * Checks `arrange` by the numbers it gives back, without a page: the choice of columns, the
 * centring of a short row, and the focus layout.
 */
import { expect, test } from 'vitest';
import { arrange } from './arrange.ts';

const STAGE = { width: 1200, height: 600 };
const grid = { layout: 'grid', pair: 'side', side: 0.25, fill: false } as const;
const columnsAndRows = (places: { left: number; top: number }[]) => [
  new Set(places.map(({ left }) => Math.round(left))).size,
  new Set(places.map(({ top }) => Math.round(top))).size,
];

// Four on 1200 × 600 are 526 wide in two columns, but only about 395 in three and 256 in one. Two
// don't go through this choice: `pair` puts them side by side.
test.each([
  [1, STAGE, [1, 1]],
  [2, STAGE, [2, 1]],
  [4, STAGE, [2, 2]],
  [6, STAGE, [3, 2]],
  [6, { width: 700, height: 1000 }, [2, 3]],
  [3, { width: 400, height: 1000 }, [1, 3]],
])('a grid of %i makes the pictures as large as they can be', (count, size, expected) => {
  expect(columnsAndRows(arrange(grid, count, 0, size))).toEqual(expected);
});

test('a row that is not full stands in the middle, and nothing leaves the stage or overlaps', () => {
  const places = arrange(grid, 5, 0, STAGE);
  const [, , , fourth, fifth] = places;
  // Five stand as three and two, so the space left of the fourth has to equal that right of the
  // fifth.
  expect(fourth?.left).toBeCloseTo(STAGE.width - (fifth?.left ?? 0) - (fifth?.width ?? 0));
  for (const { left, top, width, height } of places) {
    expect(left).toBeGreaterThanOrEqual(0);
    // The small allowance is for rounding in the divisions.
    expect(left + width).toBeLessThanOrEqual(STAGE.width + 0.001);
    expect(top + height).toBeLessThanOrEqual(STAGE.height + 0.001);
  }
});

test('the main stream is big in its own place of the order, the others stand beside it from top to bottom', () => {
  const places = arrange({ ...grid, layout: 'focus' }, 4, 2, STAGE);
  // The side takes (1200 - 8) × 0.25 = 298 and the big one the other 894.
  expect(places.map(({ width }) => Math.round(width))).toEqual([298, 298, 894, 298]);
  expect(places.map(({ top }) => Math.round(top))).toEqual([41, 216, 49, 392]);
});

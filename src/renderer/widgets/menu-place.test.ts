import { expect, test } from 'vitest';
import { nextEnabled, placeMenu } from './menu-place.ts';

const menu = { width: 190, height: 200 };

test.each([
  ['where it fits', { x: 100, y: 100 }, { width: 800, height: 600 }, { left: 100, top: 100, up: false }],
  ['away from the right edge', { x: 750, y: 100 }, { width: 800, height: 600 }, { left: 606, top: 100, up: false }],
  ['upward near the bottom', { x: 100, y: 590 }, { width: 800, height: 600 }, { left: 100, top: 390, up: true }],
  ['as high as it goes', { x: 100, y: 140 }, { width: 800, height: 150 }, { left: 100, top: 4, up: false }],
])('a menu opens %s', (_, at, view, place) => {
  expect(placeMenu(at, menu, view)).toEqual(place);
});

test('the next row that can be chosen is found round the ends, or not at all', () => {
  const items = [false, true, false, true, false].map((enabled) => ({ enabled }));
  expect([nextEnabled(items, undefined, 1), nextEnabled(items, 3, 1), nextEnabled(items, undefined, -1)]).toEqual([
    1, 1, 3,
  ]);
  expect(nextEnabled([{ enabled: false }], undefined, 1)).toBeUndefined();
});

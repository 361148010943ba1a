import { expect, test } from 'vitest';
import { closeUpTicks, closeUpView, followView, keptView } from './close-up-view.ts';

test('the line shows two minutes, or a long mark with room beside it', () => {
  expect(closeUpView({ start: 100, end: 120 })).toEqual({ from: 50, to: 170 });
  expect(closeUpView({ start: 100, end: 300 })).toEqual({ from: 70, to: 330 });
  expect(closeUpTicks({ from: 50, to: 170 }, 3600)).toEqual([60, 70, 80, 90, 100, 110, 120, 130, 140, 150, 160]);
  expect(closeUpTicks({ from: 0, to: 600 }, 300)).toEqual([30, 60, 90, 120, 150, 180, 210, 240, 270]);
});

test.each([
  [
    { start: 190, end: 195 },
    { from: 11, to: 211 },
  ],
  [
    { start: 5, end: 50 },
    { from: -11, to: 189 },
  ],
  [
    { start: 50, end: 150 },
    { from: 0, to: 200 },
  ],
  [{ start: 250, end: 260 }, null],
  [{ start: 10, end: 190 }, null],
])('after a drag the line moves no more than the mark %o needs', (mark, view) => {
  expect(keptView({ from: 0, to: 200 }, mark)).toEqual(view);
});

test('an edge that is held at an end of the line takes the line along, as far as the edge can go', () => {
  const view = { from: 0, to: 100 };
  const follow = (start: number, end: number, share: number) =>
    followView(view, { start, end }, 'end', share, 16, 3600).from;
  expect(follow(50, 80, 0.8)).toBe(0);
  expect(follow(50, 100, 1)).toBeGreaterThan(0);
  expect(follow(50, 100, 1.1)).toBeGreaterThan(follow(50, 100, 1));
  // The mark is as long as it may be.
  expect(follow(50, 60, 1)).toBe(0);
  expect(followView(view, { start: 50, end: 100 }, 'end', 1, 16, 100)).toBe(view);
});

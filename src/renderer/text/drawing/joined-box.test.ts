/*
 * Checks the outline around caption and text lines by its path text: exact for one line, by the
 * turns of its corners for several.
 */
import { expect, test } from 'vitest';
import { joinedBoxPath, lineEdges } from './joined-box.ts';

/**
 * Lines are centred on x = 50 and 20 apart, so a width of 40 reaches from 30 to 70, or 28 to 72
 * with padding.
 */
const path = (widths: number[], radius: number) => {
  const lines = widths.map((width, index) => ({
    left: 50 - width / 2,
    right: 50 + width / 2,
    middle: 10 + 20 * index,
  }));
  return joinedBoxPath(lines, lineEdges(lines, 20), { padX: 2, padY: 1, radius });
};
/** How often the outline turns outward and inward. */
const turns = (text: string) => [...text.matchAll(/ 0 0 ([01]) /g)].map(([, sweep]) => sweep).join('');

test('a line has a round box, and lines that are about as wide share one', () => {
  expect(path([40], 5)).toBe(
    'M67 -1 A5 5 0 0 1 72 4 L72 16 A5 5 0 0 1 67 21 L33 21 A5 5 0 0 1 28 16 L28 4 A5 5 0 0 1 33 -1 Z',
  );
  expect(turns(path([40, 48, 40], 5))).toBe('1111');
  expect(path([], 5)).toBe('');
});

test('where a shorter line meets a longer one the outline curves inward', () => {
  expect(turns(path([30, 80], 5))).toBe('10111101');
  expect(path([30, 80], 0)).not.toContain('A');
});

test('corners take no more than half of their sides', () => {
  // The padded box is 8 wide, so a radius of 30 shrinks to 4.
  expect(path([4], 30)).toContain('A4 4');
});

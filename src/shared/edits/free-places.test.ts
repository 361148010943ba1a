import { expect, test } from 'vitest';
import { sampleOverlay, sampleProject, sampleText } from '../project/samples.ts';
import { freeStart, nearestFreeStart, rowMates } from './free-places.ts';

test.each([
  { others: [], wanted: -3, start: 0 },
  { others: [[5, 10]], wanted: 6, start: 3 },
  { others: [[1, 5]], wanted: 2, start: 5 },
  { others: [[2, 4]], wanted: 2, start: 0 },
  {
    others: [
      [0, 5],
      [6, 9],
    ],
    wanted: 5,
    start: 9,
  },
  {
    others: [
      [6, 9],
      [0, 5],
      [3, 4],
    ],
    wanted: 4,
    start: 9,
  },
])('2 s next to $others, wanted at $wanted, start at $start', ({ others, wanted, start }) => {
  const spans = others.map(([from = 0, to = 0]) => ({ start: from, duration: to - from }));
  expect(nearestFreeStart(spans, 2, wanted)).toBe(start);
});

test('an item fits only into the gap around its middle', () => {
  const moving = sampleOverlay({ id: 'moving', start: 50, duration: 2 });
  const at = (wanted: number, ...spans: [number, number][]) => {
    const others = spans.map(([start, end], i) => sampleOverlay({ id: `${i}`, start, duration: end - start }));
    return freeStart(sampleProject({ overlays: [moving, ...others] }), 'moving', wanted);
  };
  expect(at(3, [0, 2], [5, 9])).toBe(3);
  expect(at(4, [0, 2], [5, 9])).toBe(3);
  expect(at(4, [0, 4], [5, 9])).toBeNull();
  expect(at(4, [3, 5.5])).toBeNull();
  expect(at(-1)).toBe(0);
  expect(freeStart(sampleProject(), 'nothing', 0)).toBeNull();
});

test('pictures share a track, and a video layer has its own', () => {
  const picture = sampleOverlay({ id: 'picture' });
  const other = sampleOverlay({ id: 'other' });
  expect(freeStart(sampleProject({ overlays: [picture, other] }), 'other', 0)).toBeNull();
  expect(freeStart(sampleProject({ overlays: [picture, { ...other, in: 0 }] }), 'other', 0)).toBe(0);
});

test('graphics of a row hold each other back, but for those that overlap already', () => {
  const project = sampleProject({
    overlays: ['a', 'b', 'c', 'd'].map((id) => sampleOverlay({ id })),
    texts: [sampleText({ id: 'text', start: 20, row: 2 }), sampleText({ id: 'elsewhere', start: 20, row: 1 })],
  });
  expect(rowMates(project, 'overlays', 'd').map(({ id }) => id)).toEqual(['text']);
});

import { expect, test } from 'vitest';
import { NO_GUIDES } from '../../geometry/snapping.ts';
import { moveBox, resizeBox, turnedTo } from './box-gestures.ts';
import { outsidePart } from './outside-part.ts';

const frame = { width: 450, height: 800 };
const box = { x: 40, y: 40, w: 40, h: 20, rotation: 0 };
const close = (values: object) =>
  Object.fromEntries(Object.entries(values).map(([key, value]) => [key, expect.closeTo(value, 6)]));

test('a graphic follows the pointer and holds on to the middle of the frame', () => {
  expect(moveBox(box, frame, 0, 80)).toEqual({ change: close({ x: 40, y: 50 }), guides: { v: null, h: 50 } });
  expect(moveBox(box, frame, 900, 0).change.x).toBeCloseTo(240, 6);
});

test.each<[string, Parameters<typeof resizeBox>, object]>([
  ['a linked corner keeps proportions', [box, frame, [1, 1], true, 90, 0], { x: 50, y: 45, w: 60, h: 30 }],
  ['a free one does not', [box, frame, [1, 1], false, 45, 0], { x: 45, y: 40, w: 50, h: 20 }],
  ['an edge pulls its own side', [box, frame, [-1, 0], true, -18, 50], { x: 38, y: 40, w: 44, h: 20 }],
  ['no graphic gets too small to grab', [box, frame, [0, 1], true, 0, -900], { x: 40, y: 31, w: 40, h: 2 }],
  [
    'a thin one may stay thin',
    [{ ...box, w: 60, h: 1 }, frame, [1, 1], true, 4.5, 0],
    { x: 40.5, y: 40 + 1 / 120, w: 61, h: 61 / 60 },
  ],
  ['… and be made shorter', [{ ...box, w: 60, h: 1 }, frame, [1, 1], true, -90, 0], { x: 30, y: 40, w: 40, h: 1 }],
  // Its width now runs down the screen, so pulling down makes it wider.
  [
    'a turned one grows along its own axes',
    [{ ...box, rotation: 90 }, frame, [1, 0], true, 0, 18],
    { x: 40, y: 41.125, w: 44, h: 20 },
  ],
])('%s', (_, given, change) => {
  expect(resizeBox(...given)).toEqual({ change: close(change), guides: expect.anything() });
});

test('a turned graphic holds on to no line', () => {
  expect(resizeBox({ ...box, rotation: 90 }, frame, [1, 1], true, 3, 3).guides).toEqual(NO_GUIDES);
});

test.each([
  [44.4, false, 44.4],
  [88, false, 90],
  [86.9, false, 86.9],
  [52, true, 45],
  [52.6, true, 60],
  [180, false, -180],
])('towards %d degrees, with Shift %s, it turns to %d', (angle, shift, expected) => {
  const up = ((angle - 90) * Math.PI) / 180;
  expect(turnedTo(100 * Math.cos(up), 100 * Math.sin(up), shift)).toBe(expected);
});

test('what the frame cuts off can still be pressed', () => {
  expect(outsidePart(box, frame)).toBeUndefined();
  const hanging = outsidePart({ ...box, x: 10 }, frame);
  // The box, less the frame as it lies in the box: from 45 pixels on.
  expect(hanging).toBe('path(evenodd, "M0 0L180 0L180 160L0 160ZM45 -240L495 -240L495 560L45 560Z")');
});

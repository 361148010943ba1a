/*
 * Checks how boxes, texts and captions are kept within the frame, or at least touching it. Single
 * boxes come first, then whole projects compared with their state before a change, where the same
 * object must come back if nothing had to move.
 */
import { expect, test, vi } from 'vitest';
import { sampleProject, sampleShape, sampleText } from '../../../shared/project/samples.ts';
import { type Bounds, constrainBox, constrainGraphics, graphicsReach } from './constraints.ts';

const box = { x: 50, y: 50, w: 30, h: 30, rotation: 0 };

// A box 30 wide reaches 15 from its centre, so it stops at 85 inside the frame and at 115 when it
// need only touch. One 120 wide can't fit and has to cover the frame instead, which leaves its
// centre 40 to 60.
test.each<[Bounds, Partial<typeof box>, number]>([
  ['video', { x: 95 }, 85],
  ['touching-video', { x: 130 }, 115],
  ['touching-video', { x: -16 }, -15],
  ['video', { x: 70, w: 120 }, 60],
  ['video', { x: 10, w: 120 }, 40],
])('within %s, %o ends at %d', (bounds, place, x) => {
  expect(constrainBox({ ...box, ...place }, bounds, 1).x).toBeCloseTo(x, 9);
});

test('a turned box is held by its upright bounds, and one that fits is the same object', () => {
  // Turned by 45 degrees, the square reaches 15 × √2, about 21.2, to each side.
  expect(constrainBox({ ...box, x: 95, rotation: 45 }, 'video', 1).x).toBeCloseTo(100 - 15 * Math.SQRT2, 9);
  expect(constrainBox(box, 'video', 1)).toBe(box);
});

test('only what a change moved is pulled in, and everything in a frame of another shape', () => {
  const shape = (id: string, x: number) => sampleShape({ ...box, id, x });
  const before = sampleProject({ shapes: [shape('a', 98), shape('b', 50)] });
  const moved = { ...before, shapes: [shape('a', 98), shape('b', 99)] };
  const xs = (next: typeof before) => constrainGraphics(next, before, 'video').shapes.map(({ x }) => x);
  // Shape a already stuck out at 98 and was not moved, so it stays; b was moved to 99 and is
  // pulled in.
  expect(xs(moved)).toEqual([98, 85]);
  expect(xs({ ...moved, settings: { ...moved.settings, aspect: '1:1' } })).toEqual([85, 85]);
  expect(constrainGraphics(before, before, 'video')).toBe(before);
  // Shape a ends at 98 + 15 = 113, which is 0.13 of the frame beyond its edge.
  expect(graphicsReach(before.shapes, 1)).toEqual({ x: expect.closeTo(0.13, 9), y: 0 });
});

test('texts and captions are held by what they measure, and measured only when they may have changed', () => {
  const captions = [{ id: 'caption', start: 0, duration: 1, text: 'Words' }];
  const before = sampleProject({ texts: [sampleText({ w: 20, y: 97 })], captions });
  const metrics = {
    textHeight: vi.fn(() => 10),
    captionExtent: vi.fn(() => ({ halfWidth: 30, above: 12, below: 2 })),
    captionGeometryChanged: false,
  };
  const constrain = (next: typeof before, changed = metrics) => constrainGraphics(next, before, 'video', changed);
  // A new colour can't change the height, so the text stays at 97 although it sticks out.
  expect(constrain({ ...before, texts: before.texts.map((text) => ({ ...text, color: '#ff0000' })) }).texts[0]?.y).toBe(
    97,
  );
  expect(metrics.textHeight).not.toHaveBeenCalled();
  // With a measured height of 10 the centre can go no lower than 95.
  expect(constrain({ ...before, texts: before.texts.map((text) => ({ ...text, text: 'More' })) }).texts[0]?.y).toBe(95);

  const placed = (captionX: number, captionY: number) => ({ settings: { ...before.settings, captionX, captionY } });
  expect(metrics.captionExtent).not.toHaveBeenCalled();
  // Captions reach 30 to each side and 2 below their point, hence 70 and 98.
  expect(constrain({ ...before, ...placed(90, 99) })).toMatchObject(placed(70, 98));
  // They reach 12 above it, so 4 becomes 12.
  expect(constrain({ ...before, ...placed(50, 4) })).toMatchObject(placed(50, 12));
  expect(constrain(before, { ...metrics, captionGeometryChanged: true })).toBe(before);
});

import { expect, test } from 'vitest';
import { sampleClip, sampleFacecam, sampleProject } from '../../../shared/project/samples.ts';
import { halfExtents } from './box-bounds.ts';
import { movedPlace, resizedPlace } from './cam-places.ts';
import { framingZooms, pictureSpace, visiblePart } from './picture-space.ts';
import { coverRect, pictureStyle } from './picture-style.ts';
import { NO_GUIDES, type Pull, snapAxis, snapResize, snapScale, snapTolerance } from './snapping.ts';

const one = { x: 1, y: 1 };

test('the bounds of a box turn with it, as they look on screen', () => {
  const square = { w: 40, h: 22.5 };
  for (const rotation of [0, 90, 180]) {
    const { hw, hh } = halfExtents({ ...square, rotation }, 9 / 16);
    expect([hw, hh]).toEqual([expect.closeTo(20), expect.closeTo(11.25)]);
  }
  expect(halfExtents({ ...square, rotation: 45 }, 9 / 16).hw).toBeCloseTo(20 * Math.SQRT2);
});

test.each([
  ['a line as far away as the tolerance does not hold', 21, 20, undefined, 21, null],
  ['one just nearer does', 20.999, 20, undefined, 20, 0],
  ['of two edges that are equally near, the low one wins', 50.5, 50, undefined, 50, 0],
  ['the centre holds on to the middle', 50.4, 13, undefined, 50, 50],
  ['a line that would take the centre out of its range is passed over', -2.6, 3, [0, 100], -2.6, null],
] as const)('%s', (_, centre, half, range, value, line) => {
  expect(snapAxis(centre, half, 1, range)).toMatchObject({ value, line });
});

test('a resized edge holds on to a line, and the opposite one stays', () => {
  const resize = (box: { x: number; y: number; w: number; h: number }, sx: Pull, sy: Pull, proportional: boolean) =>
    snapResize(box, { sx, sy, proportional, tolerance: one, smallest: { w: 5, h: 5 } });
  expect(resize({ x: 75, y: 50, w: 49.4, h: 20 }, 1, 0, true)).toEqual({
    box: { x: expect.closeTo(75.15), y: 50, w: expect.closeTo(49.7), h: 20 },
    guides: { v: 100, h: null },
  });
  // Both edges are as near; the width decides and the height follows.
  const corner = resize({ x: 74.75, y: 74.75, w: 49.5, h: 49.5 }, 1, 1, true);
  expect(corner).toEqual({ box: { x: 75, y: 75, w: 50, h: 50 }, guides: { v: 100, h: null } });
  // The line at 50 would leave less than the smallest width.
  expect(resize({ x: 48, y: 30, w: 5, h: 8 }, 1, 0, false).guides).toEqual(NO_GUIDES);
});

test('a scaled picture holds on to the nearest side, not to lines through its centre', () => {
  expect(snapScale(50, 50, { hw: 49.5, hh: 20 }, one)).toEqual({ factor: 50 / 49.5, guides: { v: 0, h: null } });
  expect(snapScale(50, 50, { hw: 0.5, hh: 0.5 }, one)).toEqual({ factor: 1, guides: NO_GUIDES });
  expect(snapTolerance(0, 600)).toEqual({ x: 600, y: 1 });
});

test('cams keep their centre on the frame and their width within bounds', () => {
  const cam = { x: 10, y: 10, w: 40, h: 20 };
  expect(movedPlace({ x: 30, y: 20, w: 40 }, cam, 90, 0, one).place).toEqual({ x: 100, y: 20, w: 40 });
  const wide = resizedPlace(cam, 'se', 200, 0, one).place;
  expect(wide).toEqual({ x: 60, y: 35, w: 100 });
  expect(resizedPlace(cam, 'nw', 39, 0, one).place).toMatchObject({ w: 5 });
});

test('a clip is framed in what a facecam layout leaves of the frame', () => {
  const clip = sampleClip();
  const alone = sampleProject({ video: [clip] });
  expect(pictureSpace(alone, clip, 1).area).toEqual({ x: 0, y: 0, w: 100, h: 100 });
  const { fit, fill } = framingZooms(alone, clip, 1);
  expect([fit, fill]).toEqual([1, expect.closeTo((16 / 9) ** 2)]);

  const suggested = sampleFacecam({ suggested: true });
  const withCam = { ...alone, facecams: [suggested] };
  expect(pictureSpace(withCam, clip, 1)).toEqual(pictureSpace(alone, clip, 1));
  const previewed = pictureSpace(withCam, clip, 1, suggested.id);
  expect(previewed.area).toEqual({ x: 0, y: 35, w: 100, h: 65 });
  // The split layout covers its area, so all of it shows.
  expect(visiblePart(previewed)).toEqual(previewed.area);
});

test('the kept part of a cropped picture fills its place', () => {
  const half: [number, number, number, number] = [0.5, 0, 1, 1];
  expect(pictureStyle({ x: 0, y: 0, w: 100, h: 100 }, half)).toMatchObject({
    left: '-100%',
    width: '200%',
    height: '100%',
    objectFit: 'fill',
    clipPath: 'inset(0% 0% 0% 50%)',
  });
  expect(pictureStyle({ x: 10, y: 20, w: 30, h: 40 })).toMatchObject({ left: '10%', objectFit: 'contain' });
  // Half of 16:9 is 8:9, which covers a square frame by its width.
  expect(coverRect(16 / 9, 1, half)).toEqual({ x: -100, y: -6.25, w: 200, h: 112.5 });
  expect(coverRect(2, 1, undefined)).toEqual({ x: -50, y: 0, w: 200, h: 100 });
});

/*
 * Pins down which found cams are offered, what goes along with a removed one, how small a drawn
 * box may get and how the wheel changes the zoom, by calling the pure helpers without drawing
 * anything.
 */
import { expect, test } from 'vitest';
import type { Cam } from '../../../../shared/project/facecam.ts';
import { drawnBox, offeredCams, withoutCam } from './cam-boxes.ts';
import { type FrameZoom, facecamZoomFromWheel } from './frame-zoom.ts';

const cam = (...box: Cam['box']): Cam => ({ box, kind: 'boxed' });
const [corner, other, third] = [cam(0, 0, 0.2, 0.2), cam(0.5, 0.5, 0.7, 0.7), cam(0.8, 0, 1, 0.2)];
/** They overlap with the corner by a little more than it takes, and by a little less. */
const [same, apart] = [cam(0, 0, 0.171, 0.2), cam(0, 0, 0.169, 0.2)];

test('a found cam is offered unless it is in use, and goes with the cam that is removed', () => {
  // The first box covers 0.171 / 0.2 = 85.5% of the corner and counts as the same cam; the next
  // covers 84.5% and is still offered.
  expect(offeredCams([same, apart, other], [corner])).toEqual([apart, other]);
  expect(withoutCam({ cams: [third, corner, other], found: [same, apart, other] }, 1)).toEqual({
    cams: [third, other],
    found: [apart, other],
  });
});

test('a cam is drawn in any direction, and never too small to hold', () => {
  expect(drawnBox([0.5, 0.5], [0.2, 0.9])).toEqual([0.2, 0.5, 0.5, 0.9]);
  expect(drawnBox([0.5, 0.5], [0.501, 0.5])).toEqual([0.5, 0.5, 0.53, 0.53]);
});

const notch = (amount: number) => ({ pinch: false, amount });
const pinch = (amount: number) => ({ pinch: true, amount });

// Fit is 60 percent here: pinching 65 by -0.2 gives about 53, below the fit, so the zoom returns
// to it.
test.each<[FrameZoom, ReturnType<typeof notch>, FrameZoom]>([
  [200, notch(-1), 150],
  ['fit', notch(1), 100],
  ['fit', notch(-1), 'fit'],
  [50, notch(-1), 'fit'],
  [400, notch(1), 400],
  [100, notch(0.5), 100 * Math.sqrt(1.25)],
  ['fit', pinch(0.2), 60 * Math.exp(0.2)],
  [65, pinch(-0.2), 'fit'],
  [390, pinch(0.2), 400],
])('from %s, %o zooms to %s', (zoom, amount, expected) => {
  expect(facecamZoomFromWheel(zoom, 60, amount)).toBe(expected);
});

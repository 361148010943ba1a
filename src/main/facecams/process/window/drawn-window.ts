/*
 * Paints edge, skin and activity maps for the given pixel boxes, then sums them into integrals;
 * the sums are taken once, so they have to follow the last stroke. A matching face box can be made
 * for the same cam.
 */
import { type Box, FRAME_HEIGHT, FRAME_PIXELS, FRAME_WIDTH, type PixelBox } from '../frames/frame.ts';
import { integralOf, integralOfMask } from './integral.ts';
import type { WindowMaps } from './window-maps.ts';

/** Windows for tests, drawn without a video. */

function each([x0, y0, x1, y1]: PixelBox, set: (at: number) => void) {
  for (let y = y0; y < y1; y++) for (let x = x0; x < x1; x++) set(y * FRAME_WIDTH + x);
}

/** A window with framed pictures in which something moves, each with some skin in its middle. */
export function windowWith(...cams: PixelBox[]): WindowMaps {
  const [vedge, hedge, skin] = [0, 0, 0].map(() => new Uint8Array(FRAME_PIXELS));
  const activity = new Float32Array(FRAME_PIXELS).fill(1);
  for (const [x0, y0, x1, y1] of cams) {
    const [cx, cy] = [(x0 + x1) >> 1, (y0 + y1) >> 1];
    // Keeps two pixels inside the box, so this stroke leaves the border lines at the still level
    // of 1.
    each([x0 + 2, y0 + 2, x1 - 2, y1 - 2], (at) => (activity[at] = 12));
    each([cx - 20, cy - 25, cx + 20, cy + 25], (at) => (skin[at] = 1));
    // A side on the frame's edge gets no line. At x equal to FRAME_WIDTH the write would land in
    // the first column of the next row.
    for (const x of [x0, x1]) if (x > 0 && x < FRAME_WIDTH) each([x, y0, x + 1, y1], (at) => (vedge[at] = 1));
    for (const y of [y0, y1]) if (y > 0 && y < FRAME_HEIGHT) each([x0, y, x1, y + 1], (at) => (hedge[at] = 1));
  }
  const skinAct = activity.map((value, at) => (skin[at] ? value : 0));
  const sums = {
    ...{ vedge: integralOfMask(vedge), hedge: integralOfMask(hedge), skin: integralOfMask(skin) },
    ...{ activity: integralOf(activity), skinAct: integralOf(skinAct) },
  };
  return { activity, vedge, hedge, skin, sums };
}

/** In the middle of a cam. */
export const faceIn = ([x0, y0, x1, y1]: PixelBox): Box => {
  // Gives the 40 by 50 pixels that windowWith marks as skin, but without rounding the centre down
  // to a whole pixel.
  const [cx, cy] = [(x0 + x1) / 2, (y0 + y1) / 2];
  return [(cx - 20) / FRAME_WIDTH, (cy - 25) / FRAME_HEIGHT, (cx + 20) / FRAME_WIDTH, (cy + 25) / FRAME_HEIGHT].map(
    Math.fround,
  ) as Box;
};

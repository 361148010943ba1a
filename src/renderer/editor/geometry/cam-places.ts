/*
 * Turns the pull of a pointer on a cam into its new place and the guides to show. Moving and
 * resizing both work out a wished box by its centre, let it snap, and clamp the result last.
 */
import { clamp } from '../../../shared/clamp.ts';
import { clampPlace, FREE_CAM_WIDTH, type Rect } from '../../../shared/facecams/geometry.ts';
import type { CamPlace } from '../../../shared/project/facecam.ts';
import { type Guides, snapMove, snapResize, type Tolerance } from './snapping.ts';

/** Gestures on the cams of the free layout, in percent of the frame. */

export type Corner = 'nw' | 'ne' | 'se' | 'sw';

interface PlacedCam {
  place: CamPlace;
  guides: Guides;
}

/** The centre stays on the frame. */
export function movedPlace(start: CamPlace, cam: Rect, dx: number, dy: number, tolerance: Tolerance): PlacedCam {
  // The size comes from the drawn cam, since a place holds only a centre and a width.
  const half = { hw: cam.w / 2, hh: cam.h / 2 };
  const { x, y, guides } = snapMove(start.x + dx, start.y + dy, half, tolerance, { x: [0, 100], y: [0, 100] });
  return { place: clampPlace({ x, y, w: start.w }), guides };
}

/** The opposite corner stays, and so do the proportions. */
export function resizedPlace(cam: Rect, corner: Corner, dx: number, dy: number, tolerance: Tolerance): PlacedCam {
  const sx = corner.endsWith('e') ? 1 : -1;
  const sy = corner.startsWith('s') ? 1 : -1;
  const wider = (cam.w + sx * dx) / cam.w;
  const taller = (cam.h + sy * dy) / cam.h;
  // The side that changed more, in proportion, leads: a 40 by 20 cam pulled outward by 4 and 4
  // gives 1.1 and 1.2, so it grows by 1.2.
  const scale = Math.abs(taller - 1) > Math.abs(wider - 1) ? taller : wider;
  const w = clamp(cam.w * scale, FREE_CAM_WIDTH.least, FREE_CAM_WIDTH.most);
  const h = (cam.h * w) / cam.w;
  // For the corner "se" this is the cam's top left; the new centre lies half a size away from it.
  const fixed = { x: sx === 1 ? cam.x : cam.x + cam.w, y: sy === 1 ? cam.y : cam.y + cam.h };
  const { box, guides } = snapResize(
    { x: fixed.x + (sx * w) / 2, y: fixed.y + (sy * h) / 2, w, h },
    {
      sx,
      sy,
      proportional: true,
      tolerance,
      smallest: { w: FREE_CAM_WIDTH.least, h: 0 },
      largest: { w: FREE_CAM_WIDTH.most, h: Number.POSITIVE_INFINITY },
    },
  );
  return { place: clampPlace({ x: box.x, y: box.y, w: box.w }), guides };
}

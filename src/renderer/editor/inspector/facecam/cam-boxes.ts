import { boxIoU } from '../../../../shared/facecams/overlap.ts';
import type { Cam, FacecamBlock } from '../../../../shared/project/facecam.ts';

/** In shares of the picture. */
export type Point = readonly [x: number, y: number];

/** The least width and height of a cam that is drawn or resized, as a share of the picture. */
export const MIN_SIZE = 0.03;
/** Boxes that overlap so much are of the same cam (intersection over union). */
const SAME = 0.85;

const isSame = (one: Cam, other: Cam) => boxIoU(one.box, other.box) >= SAME;

/** Found cams that are not among those in use. */
export const offeredCams = (found: readonly Cam[], cams: readonly Cam[]): Cam[] =>
  found.filter((cam) => !cams.some((other) => isSame(cam, other)));

/** The box between where a cam was begun and where the pointer is. */
export function drawnBox([startX, startY]: Point, [x, y]: Point): Cam['box'] {
  const [left, top] = [Math.min(startX, x), Math.min(startY, y)];
  return [left, top, Math.max(startX, x, left + MIN_SIZE), Math.max(startY, y, top + MIN_SIZE)];
}

/** A cam that was removed is not offered again, nor remembered. */
export function withoutCam({ cams, found }: Pick<FacecamBlock, 'cams' | 'found'>, index: number) {
  const removed = cams[index];
  return {
    cams: cams.filter((cam) => cam !== removed),
    found: found.filter((cam) => !removed || !isSame(cam, removed)),
  };
}

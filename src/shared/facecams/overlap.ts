import type { Cam } from '../project/facecam.ts';

type Box = Cam['box'];

const boxArea = ([left, top, right, bottom]: Box) => (right - left) * (bottom - top);

/** The area that two boxes share. */
function sharedArea(one: Box, other: Box): number {
  const w = Math.min(one[2], other[2]) - Math.max(one[0], other[0]);
  const h = Math.min(one[3], other[3]) - Math.max(one[1], other[1]);
  return w > 0 && h > 0 ? w * h : 0;
}

/** How alike two boxes lie: from 0 for apart to 1 for the same (intersection over union). */
export function boxIoU(one: Box, other: Box): number {
  const shared = sharedArea(one, other);
  const union = boxArea(one) + boxArea(other) - shared;
  return shared > 0 && union > 0 ? shared / union : 0;
}

/** How much of the smaller box the other one covers. */
export function containment(one: Box, other: Box): number {
  const shared = sharedArea(one, other);
  const smaller = Math.min(boxArea(one), boxArea(other));
  return shared > 0 && smaller > 0 ? shared / smaller : 0;
}

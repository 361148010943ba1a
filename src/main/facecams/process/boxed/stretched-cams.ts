import { boxIoU, containment } from '../../../../shared/facecams/overlap.ts';
import { holdsPoint } from '../faces/face-finder.ts';
import type { Box } from '../frames/frame.ts';
import { type AnalysisConfig, guessedCams } from '../rules/analysis-config.ts';
import { acceptedCams, type BoxedSearch } from './boxed-cams.ts';
import type { CamCandidate } from './cam-candidate.ts';
import { suppressOverlaps } from './suppress-overlaps.ts';

/** Boxes that overlap more than this are one and the same. */
const SAME_BOX_IOU = 0.85;
const INSIDE = 0.98;
/** So much higher must the inner box be rated: cams in a corner hold boxes that are rated about like themselves. */
const CLEARLY = 1;

const ratingOf = ({ detail }: CamCandidate) => detail.ml ?? -Infinity;

/**
 * Before a soft game, a box from a floating cam to the frame's edges passes for a cam as well, and only such boxes touch
 * an edge. It gives way to the cam inside it: a clearly better rated box with the same faces that leaves an edge free.
 */
export function withoutStretched(
  search: BoxedSearch,
  cams: readonly CamCandidate[],
  config: AnalysisConfig,
): CamCandidate[] {
  const mayBeStretched = (cam: CamCandidate) => touched(cam.box, config) > 0 && cam.detail.ml !== undefined;
  if (search.found.faces.length === 0 || !cams.some(mayBeStretched)) return [...cams];
  const rated = acceptedCams(search, guessedCams(config)).sort((a, b) => ratingOf(b) - ratingOf(a));
  const isInside = (inner: CamCandidate, cam: CamCandidate) =>
    ratingOf(inner) >= ratingOf(cam) + CLEARLY &&
    touched(inner.box, config) < touched(cam.box, config) &&
    containment(inner.box, cam.box) >= INSIDE &&
    boxIoU(inner.box, cam.box) < SAME_BOX_IOU &&
    holdsSameFaces(search, inner.box, cam.box);
  const fitted = cams.map((cam) => (mayBeStretched(cam) ? rated.find((inner) => isInside(inner, cam)) : null) ?? cam);
  return suppressOverlaps(fitted, config.nms_iou, config.nms_contain);
}

const touched = ([x0, y0, x1, y1]: Box, { edge_margin: margin }: AnalysisConfig) =>
  [x0 <= margin, y0 <= margin, x1 >= 1 - margin, y1 >= 1 - margin].filter(Boolean).length;

function holdsSameFaces({ found }: BoxedSearch, inner: Box, outer: Box): boolean {
  const held = found.faces.filter(({ cx, cy }) => holdsPoint(outer, cx, cy));
  return held.length > 0 && held.every(({ cx, cy }) => holdsPoint(inner, cx, cy));
}

import type { HalfExtents } from './box-bounds.ts';

/** Moves, resizes and scales in the preview stick to the frame's edges and its middle. All is in percent of the frame. */

const SNAP_PX = 6;
const EDGE_LINES = [0, 50, 100] as const;
const CENTRE_LINE = 50;

/** The lines that a gesture sticks to: `v` stands at an x, `h` lies at a y. */
export interface Guides {
  v: number | null;
  h: number | null;
}
export const NO_GUIDES: Guides = { v: null, h: null };

export interface Tolerance {
  x: number;
  y: number;
}

type Interval = readonly [least: number, most: number];
/** Where a snapped centre may lie. */
interface Range {
  x: Interval;
  y: Interval;
}
const EVERYWHERE: Interval = [Number.NEGATIVE_INFINITY, Number.POSITIVE_INFINITY];
const ANYWHERE: Range = { x: EVERYWHERE, y: EVERYWHERE };

/** Six pixels of the screen, in percent of what is drawn so large. */
export function snapTolerance(width: number, height: number): Tolerance {
  return { x: (SNAP_PX / Math.max(1, width)) * 100, y: (SNAP_PX / Math.max(1, height)) * 100 };
}

interface SnappedAxis {
  value: number;
  line: number | null;
  distance: number;
}

/** The nearest line wins; of lines that are equally near, the low edge's comes before the high edge's and the centre's. */
export function snapAxis(centre: number, half: number, tolerance: number, range: Interval = EVERYWHERE): SnappedAxis {
  const candidates = [
    ...EDGE_LINES.map((line) => ({ value: line + half, line, distance: Math.abs(line - (centre - half)) })),
    ...EDGE_LINES.map((line) => ({ value: line - half, line, distance: Math.abs(line - (centre + half)) })),
    { value: CENTRE_LINE, line: CENTRE_LINE, distance: Math.abs(CENTRE_LINE - centre) },
  ];
  let best: SnappedAxis = { value: centre, line: null, distance: tolerance };
  for (const candidate of candidates) {
    const isInside = candidate.value >= range[0] && candidate.value <= range[1];
    if (isInside && candidate.distance < best.distance) best = candidate;
  }
  return best;
}

export function snapMove(
  x: number,
  y: number,
  { hw, hh }: HalfExtents,
  tolerance: Tolerance,
  range: Range = ANYWHERE,
): { x: number; y: number; guides: Guides } {
  const across = snapAxis(x, hw, tolerance.x, range.x);
  const down = snapAxis(y, hh, tolerance.y, range.y);
  return { x: across.value, y: down.value, guides: { v: across.line, h: down.line } };
}

/** A box by its centre. */
export interface CentredBox {
  x: number;
  y: number;
  w: number;
  h: number;
}

interface Size {
  w: number;
  h: number;
}

/** Which edge of an axis moves: 1 the right or bottom one, -1 the left or top one, 0 neither. */
export type Pull = -1 | 0 | 1;

interface Resize {
  sx: Pull;
  sy: Pull;
  /** Corners keep the box's proportions. */
  proportional: boolean;
  tolerance: Tolerance;
  smallest: Size;
  largest?: Size;
}

interface SnappedSize {
  size: number;
  line: number;
  /** As a share of the tolerance. */
  distance: number;
}

/** The size at which the moving edge lies on a line, when one is near. */
function snapEdge(
  centre: number,
  size: number,
  pull: Pull,
  tolerance: number,
  least: number,
  most: number,
): SnappedSize | undefined {
  if (pull === 0) return undefined;
  const fixed = centre - (pull * size) / 2;
  const moving = centre + (pull * size) / 2;
  let best: SnappedSize | undefined;
  for (const line of EDGE_LINES) {
    const distance = Math.abs(line - moving) / tolerance;
    const snapped = pull * (line - fixed);
    if (distance >= (best?.distance ?? 1) || snapped < least || snapped > most) continue;
    best = { size: snapped, line, distance };
  }
  return best;
}

/** The edges that do not move stay where they are. */
export function snapResize(
  box: CentredBox,
  { sx, sy, proportional, tolerance, smallest, largest = { w: EVERYWHERE[1], h: EVERYWHERE[1] } }: Resize,
): { box: CentredBox; guides: Guides } {
  let across = snapEdge(box.x, box.w, sx, tolerance.x, smallest.w, largest.w);
  let down = snapEdge(box.y, box.h, sy, tolerance.y, smallest.h, largest.h);
  let w = across?.size ?? box.w;
  let h = down?.size ?? box.h;

  if (proportional && sx !== 0 && sy !== 0) {
    // One side sticks to its line and the other follows, as long as that leaves it within its bounds.
    const tall = across && (box.h * across.size) / box.w;
    if (tall !== undefined && (tall < smallest.h || tall > largest.h)) across = undefined;
    const wide = down && (box.w * down.size) / box.h;
    if (wide !== undefined && (wide < smallest.w || wide > largest.w)) down = undefined;
    if (across && down) {
      if (across.distance <= down.distance) down = undefined;
      else across = undefined;
    }
    const scale = across ? across.size / box.w : down ? down.size / box.h : 1;
    w = across?.size ?? box.w * scale;
    h = down?.size ?? box.h * scale;
  }

  return {
    box: { x: box.x + (sx * (w - box.w)) / 2, y: box.y + (sy * (h - box.h)) / 2, w, h },
    guides: { v: across?.line ?? null, h: down?.line ?? null },
  };
}

/** For a scale about the centre: what to multiply it by so that an edge lies on a line. */
export function snapScale(
  x: number,
  y: number,
  { hw, hh }: HalfExtents,
  tolerance: Tolerance,
): { factor: number; guides: Guides } {
  let best = { factor: 1, guides: NO_GUIDES, distance: 1 };
  const consider = (centre: number, half: number, tolerance: number, guidesAt: (line: number) => Guides) => {
    if (half <= 0) return;
    for (const line of EDGE_LINES) {
      const target = Math.abs(line - centre);
      const distance = Math.abs(target - half) / tolerance;
      if (target > 0 && distance < best.distance) best = { factor: target / half, guides: guidesAt(line), distance };
    }
  };
  consider(x, hw, tolerance.x, (v) => ({ v, h: null }));
  consider(y, hh, tolerance.y, (h) => ({ v: null, h }));
  return { factor: best.factor, guides: best.guides };
}

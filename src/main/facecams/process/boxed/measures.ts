/*
 * Works out the numbers by which a candidate box is judged, from the window's summed maps and the
 * side tables made with the candidates. The tables hold one row per line and one entry per pair of
 * the other direction, so a side is found at line * pairs + pair. Most numbers are made at once,
 * but the continuing sides and the model's margin are filled in on first use and then kept in the
 * same object. The model's input is put together here too.
 */
import { clamp } from '../../../../shared/clamp.ts';
import { FRAME_HEIGHT, FRAME_WIDTH, type PixelBox } from '../frames/frame.ts';
import { f32 } from '../numbers/rounding.ts';
import type { AnalysisConfig } from '../rules/analysis-config.ts';
import { boxSum } from '../window/integral.ts';
import { continuingSides } from '../window/sides.ts';
import { areaShare, type Candidates, holdsFace } from './candidates.ts';
import { type Rescorer, rescoreRaw } from './rescorer.ts';

/** What is measured only of a candidate whose sides are drawn well enough. */
export interface Measures {
  readonly box: PixelBox;
  readonly sideMean: number;
  readonly sideMin: number;
  /**
   * From 0 to 4. Sides on the frame's edge don't count, though they enter sideMean and sideMin
   * with strength 1.
   */
  readonly nDrawn: number;
  /** How much moves along the drawn sides, inside the box, and around it. */
  readonly borderAct: number;
  readonly inAct: number;
  readonly outAct: number;
  readonly skinFrac: number;
  readonly skinAct: number;
  readonly liveRatio: number;
  /** The best drawn part of a line that runs through the box. */
  readonly splitCov: number;
  readonly hasFace: boolean;
  /** The largest face's share of the box. */
  readonly faceRel: number;
  /**
   * Counts faces of any size, so it can be 1 while hasFace is false.
   */
  readonly nFacesIn: number;
  /** Filled when first needed. */
  cont?: number;
  /**
   * Stays as first worked out, with the split_cov and edge_margin of that call's config.
   */
  ml?: number;
}

/** Pixels inside a box's sides that belong to its frame, and the width of what counts as around it. */
const FRAME = 3;
const RING = 12;
/** A line closer than this to a side doesn't split the box. */
const SPLIT_APART = 8;

export function measure(found: Candidates, i: number): Measures {
  const { columns, rows, upright, level } = found;
  const { skin, skinAct, activity } = found.maps.sums;
  const c = found.column[i];
  const r = found.row[i];
  const across = columns[c];
  const down = rows[r];
  const [x0, x1, y0, y1] = [across.from, across.to, down.from, down.to];

  let nDrawn = 0;
  let borderSum = 0;
  for (const line of [across.first, across.second]) {
    // A side on the frame's edge has a stored activity of 0, which would pull the mean down.
    if (!upright.drawn[line]) continue;
    nDrawn++;
    borderSum += upright.activity[line * rows.length + r];
  }
  for (const line of [down.first, down.second]) {
    if (!level.drawn[line]) continue;
    nDrawn++;
    borderSum += level.activity[line * columns.length + c];
  }
  // A box with no drawn side gets a huge border activity, which also brings its liveRatio close to
  // 0.
  const borderAct = nDrawn === 0 ? 1e9 : borderSum / nDrawn;

  // Leaves the frame out of the inside: columns 300 to 540 become 303 to 537. The inner limits
  // keep at least one pixel in a tiny box.
  const ix0 = Math.min(x0 + FRAME, x1 - 1);
  const iy0 = Math.min(y0 + FRAME, y1 - 1);
  const ix1 = Math.max(x1 - FRAME, ix0 + 1);
  const iy1 = Math.max(y1 - FRAME, iy0 + 1);
  const area = Math.max((ix1 - ix0) * (iy1 - iy0), 1);
  const inside = boxSum(activity, ix0, iy0, ix1, iy1);
  const inAct = inside / area;
  const rx0 = clamp(x0 - RING, 0, FRAME_WIDTH - 1);
  const ry0 = clamp(y0 - RING, 0, FRAME_HEIGHT - 1);
  const rx1 = clamp(x1 + RING, 1, FRAME_WIDTH);
  const ry1 = clamp(y1 + RING, 1, FRAME_HEIGHT);
  const ringArea = (rx1 - rx0) * (ry1 - ry0);
  // What is left after the inside is taken away is the ring plus the 3 pixel frame. Near the
  // frame's edge the ring is cut off, so its area is worked out from the clamped corners.
  const outAct = (boxSum(activity, rx0, ry0, rx1, ry1) - inside) / Math.max(ringArea - area, 1);
  const skinSum = boxSum(skin, ix0, iy0, ix1, iy1);

  let faceRel = 0;
  let nFacesIn = 0;
  for (const face of found.faces) {
    if (!holdsFace(across, down, face)) continue;
    nFacesIn++;
    // Both areas are shares of the whole frame: a face of 0.02 in a box of 0.08 gives 0.25.
    faceRel = Math.max(faceRel, f32(face.area / Math.max(areaShare(x1 - x0, y1 - y0), f32(1e-9))));
  }
  // The lower limits on the divisors matter for empty input: a box without skin divides by 1, and
  // a quite still border counts as 0.3, so inAct 3 gives a liveRatio of at most 10.
  return {
    box: [x0, y0, x1, y1],
    sideMean: found.sideMean[i],
    sideMin: found.sideMin[i],
    nDrawn,
    borderAct,
    inAct,
    outAct,
    skinFrac: skinSum / area,
    skinAct: boxSum(skinAct, ix0, iy0, ix1, iy1) / Math.max(skinSum, 1),
    liveRatio: inAct / Math.max(borderAct, 0.3),
    splitCov: splitOf(found, c, r),
    hasFace: found.hasFace[i] === 1,
    faceRel,
    nFacesIn,
  };
}

function splitOf({ lines, columns, rows, upright, level }: Candidates, c: number, r: number): number {
  const across = columns[c];
  const down = rows[r];
  // Stays -Infinity if no line lies between the sides, which is below any split_cov.
  let most = -Infinity;
  for (let line = across.first + 1; line < across.second; line++) {
    const x = lines.xs[line];
    // In a box from 300 to 540 only lines from 309 to 531 can split it; nearer ones may be the
    // side's own doubled edge.
    if (x <= across.from + SPLIT_APART || x >= across.to - SPLIT_APART) continue;
    most = Math.max(most, upright.cover[line * rows.length + r]);
  }
  for (let line = down.first + 1; line < down.second; line++) {
    const y = lines.ys[line];
    if (y <= down.from + SPLIT_APART || y >= down.to - SPLIT_APART) continue;
    most = Math.max(most, level.cover[line * columns.length + c]);
  }
  return most;
}

/** The mean of the three best drawn sides. */
export function sideBest3({ upright, level, columns, rows, column, row }: Candidates, i: number): number {
  const c = column[i];
  const r = row[i];
  // Sorted strongest first, so that the fourth, the weakest, drops out of the mean.
  const strengths = [
    ...[columns[c].first, columns[c].second].map((line) => upright.strength[line * rows.length + r]),
    ...[rows[r].first, rows[r].second].map((line) => level.strength[line * columns.length + c]),
  ].sort((a, b) => b - a);
  return (strengths[0] + strengths[1] + strengths[2]) / 3;
}

export function contOf(found: Candidates, measures: Measures): number {
  measures.cont ??= continuingSides(found.maps.sums, measures.box);
  return measures.cont;
}

/** How many of the frame's edges the box touches. */
export function touchedEdges([x0, y0, x1, y1]: PixelBox, { edge_margin }: AnalysisConfig): number {
  // The margin is a share of the frame, turned into pixels. The last column is 959, so with a
  // margin of 0 no box would touch the right edge.
  const across = edge_margin * FRAME_WIDTH;
  const down = edge_margin * FRAME_HEIGHT;
  const touches = [x0 <= across, y0 <= down, x1 >= FRAME_WIDTH - across, y1 >= FRAME_HEIGHT - down];
  return touches.filter(Boolean).length;
}

/** What the model is asked with, in the order of its features. */
export function rescoreFeatures(found: Candidates, measures: Measures, config: AnalysisConfig): Float32Array {
  const { box, sideMean, sideMin, nDrawn, inAct, borderAct, liveRatio, skinFrac, skinAct } = measures;
  const [x0, y0, x1, y1] = box;
  const [w, h] = [x1 - x0, y1 - y0];
  // Trees address these twenty values by place, so the order must match RESCORE_FEATURES.
  // readRescorer compares only the names in the model, and a swap here would go unnoticed.
  return Float32Array.of(
    ...[sideMean, sideMin, nDrawn, inAct, borderAct, liveRatio, skinFrac, skinAct],
    measures.splitCov >= config.split_cov ? 1 : 0,
    measures.hasFace ? 1 : 0,
    contOf(found, measures),
    ...[w / FRAME_WIDTH, h / FRAME_HEIGHT, areaShare(w, h), w / h],
    touchedEdges(box, config),
    ...[(x0 + x1) / (2 * FRAME_WIDTH), (y0 + y1) / (2 * FRAME_HEIGHT)],
    ...[measures.faceRel, measures.nFacesIn],
  );
}

export function marginOf(found: Candidates, measures: Measures, config: AnalysisConfig, rescorer: Rescorer): number {
  measures.ml ??= rescoreRaw(rescorer, rescoreFeatures(found, measures, config));
  return measures.ml;
}

import { type Box, FRAME_HEIGHT, FRAME_PIXELS, FRAME_WIDTH } from '../frames/frame.ts';
import { f32 } from '../numbers/rounding.ts';
import type { AnalysisConfig } from '../rules/analysis-config.ts';
import { boxSum } from '../window/integral.ts';
import { findLines, type Lines } from '../window/lines.ts';
import { levelDensity, onBottom, onLeft, onRight, onTop, uprightDensity } from '../window/sides.ts';
import type { WindowMaps } from '../window/window-maps.ts';

/** Two lines that may be opposite sides of a cam. */
interface Pair {
  /** The places of both in the list of lines. */
  readonly first: number;
  readonly second: number;
  readonly from: number;
  readonly to: number;
}

/** What is measured once for a line between the lines of a pair: many boxes share that side. */
interface Sides {
  readonly strength: Float64Array;
  readonly activity: Float64Array;
  /** The part of the line itself that is drawn: it may run through a box. */
  readonly cover: Float64Array;
  readonly drawn: readonly boolean[];
}

/**
 * Every box between two columns and two rows of a window that has the size and shape of a cam. There may be hundreds
 * of thousands, so that they are places in lists of numbers.
 */
export interface Candidates {
  readonly maps: WindowMaps;
  readonly lines: Lines;
  readonly faces: readonly FaceInFrame[];
  readonly columns: readonly Pair[];
  readonly rows: readonly Pair[];
  /** For each line the sides between the pairs of the other direction. */
  readonly upright: Sides;
  readonly level: Sides;
  readonly count: number;
  /** By candidate: its pairs, the mean and the weakest strength of its sides, and whether it holds a face. */
  readonly column: Uint16Array;
  readonly row: Uint16Array;
  readonly sideMean: Float64Array;
  readonly sideMin: Float64Array;
  readonly hasFace: Uint8Array;
}

export interface FaceInFrame {
  readonly cx: number;
  readonly cy: number;
  readonly area: number;
}

/** The numbers of a face are 32-bit floats, and so is what is made of them. */
export const faceInFrame = ([x0, y0, x1, y1]: Box): FaceInFrame => ({
  cx: f32(f32(x0 + x1) / 2),
  cy: f32(f32(y0 + y1) / 2),
  area: f32(f32(x1 - x0) * f32(y1 - y0)),
});

export function findCandidates(maps: WindowMaps, faceBoxes: readonly Box[], config: AnalysisConfig): Candidates {
  const lines = findLines(maps, config);
  const { sums } = maps;
  const columns = pairsOf(lines.xs, config.min_w * FRAME_WIDTH, config.max_w * FRAME_WIDTH);
  const rows = pairsOf(lines.ys, config.min_h * FRAME_HEIGHT, config.max_h * FRAME_HEIGHT);
  const upright = measureSides(lines.xs, rows, (x) => !onLeft(x) && !onRight(x), {
    strength: (x, from, to) => uprightDensity(sums.vedge, x, from, to, to - from),
    activity: (x, from, to) => uprightDensity(sums.activity, x, from, to, to - from, true),
    cover: (x, from, to) => boxSum(sums.vedge, x, from, x + 1, to) / (to - from),
  });
  const level = measureSides(lines.ys, columns, (y) => !onTop(y) && !onBottom(y), {
    strength: (y, from, to) => levelDensity(sums.hedge, y, from, to, to - from),
    activity: (y, from, to) => levelDensity(sums.activity, y, from, to, to - from, true),
    cover: (y, from, to) => boxSum(sums.hedge, from, y, to, y + 1) / (to - from),
  });

  const places = placesOf(columns, rows, config);
  const count = places.length / 2;
  const column = new Uint16Array(count);
  const row = new Uint16Array(count);
  const sideMean = new Float64Array(count);
  const sideMin = new Float64Array(count);
  const hasFace = new Uint8Array(count);
  const faces = faceBoxes.map(faceInFrame);
  const largeFaces = faces.filter(({ area }) => area >= f32(config.face_min_area));
  for (let i = 0; i < count; i++) {
    const c = places[2 * i];
    const r = places[2 * i + 1];
    const across = columns[c];
    const down = rows[r];
    const left = upright.strength[across.first * rows.length + r];
    const right = upright.strength[across.second * rows.length + r];
    const top = level.strength[down.first * columns.length + c];
    const bottom = level.strength[down.second * columns.length + c];
    column[i] = c;
    row[i] = r;
    sideMean[i] = (left + right + top + bottom) / 4;
    sideMin[i] = Math.min(left, right, top, bottom);
    for (const face of largeFaces) if (holdsFace(across, down, face)) hasFace[i] = 1;
  }
  return { maps, lines, faces, columns, rows, upright, level, count, column, row, sideMean, sideMin, hasFace };
}

export const holdsFace = (across: Pair, down: Pair, { cx, cy }: FaceInFrame): boolean =>
  cx > across.from / FRAME_WIDTH &&
  cx < across.to / FRAME_WIDTH &&
  cy > down.from / FRAME_HEIGHT &&
  cy < down.to / FRAME_HEIGHT;

function pairsOf(lines: readonly number[], least: number, most: number): Pair[] {
  return lines.flatMap((from, first) =>
    lines.flatMap((to, second) => {
      const isPair = second > first && to - from >= least && to - from <= most;
      return isPair ? [{ first, second, from, to }] : [];
    }),
  );
}

type Measure = (line: number, from: number, to: number) => number;

function measureSides(
  lines: readonly number[],
  pairs: readonly Pair[],
  isDrawn: (line: number) => boolean,
  measure: { readonly strength: Measure; readonly activity: Measure; readonly cover: Measure },
): Sides {
  const size = lines.length * pairs.length;
  const [strength, activity, cover] = [new Float64Array(size), new Float64Array(size), new Float64Array(size)];
  const drawn = lines.map(isDrawn);
  let at = 0;
  for (const [place, line] of lines.entries()) {
    for (const { from, to } of pairs) {
      strength[at] = drawn[place] ? measure.strength(line, from, to) : 1;
      activity[at] = drawn[place] ? measure.activity(line, from, to) : 0;
      cover[at] = drawn[place] ? measure.cover(line, from, to) : -Infinity;
      at++;
    }
  }
  return { strength, activity, cover, drawn };
}

/** Column pair and row pair of each candidate, one after the other; all ties later keep this order. */
function placesOf(columns: readonly Pair[], rows: readonly Pair[], config: AnalysisConfig): Uint16Array {
  const places = new Uint16Array(2 * columns.length * rows.length);
  const leastArea = f32(config.min_area * FRAME_WIDTH * FRAME_HEIGHT);
  const mostArea = f32(config.max_area * FRAME_WIDTH * FRAME_HEIGHT);
  const leastRatio = f32(Math.min(config.min_ar, config.min_ar_portrait));
  const mostRatio = f32(config.max_ar);
  let filled = 0;
  for (let c = 0; c < columns.length; c++) {
    const w = columns[c].to - columns[c].from;
    for (let r = 0; r < rows.length; r++) {
      const h = rows[r].to - rows[r].from;
      const ratio = f32(w / h);
      if (w * h < leastArea || w * h > mostArea || ratio < leastRatio || ratio > mostRatio) continue;
      places[filled++] = c;
      places[filled++] = r;
    }
  }
  return places.subarray(0, filled);
}

export const areaShare = (w: number, h: number) => f32(f32(w * h) / FRAME_PIXELS);

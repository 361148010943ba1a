import type { CamCandidate } from '../boxed/cam-candidate.ts';
import { type FaceInFrame, faceInFrame } from '../boxed/candidates.ts';
import { type Box, FRAME_HEIGHT, FRAME_WIDTH } from '../frames/frame.ts';
import { f32 } from '../numbers/rounding.ts';
import type { AnalysisConfig } from '../rules/analysis-config.ts';
import { boxMean } from '../window/integral.ts';
import type { Lines } from '../window/lines.ts';
import type { WindowMaps } from '../window/window-maps.ts';
import { cellEdges, edgeSupport, gridAxes, snapEdges } from './grid-axes.ts';

/** The pixels at which the columns and rows of a wall of cams begin and end. */
interface Grid {
  readonly xs: readonly number[];
  readonly ys: readonly number[];
}

const LEAST_LINES = 3;
/** Pixels along a cell's sides that may show its frame. */
const INSET = 2;

/** A wall of equal cells, each with a person: the faces stand in rows and columns, with lines between them. */
export function gridCams(
  maps: WindowMaps,
  lines: Lines,
  faceBoxes: readonly Box[],
  config: AnalysisConfig,
): CamCandidate[] {
  if (faceBoxes.length < config.grid_min_faces) return [];
  const faces = faceBoxes.map(faceInFrame);
  const grid = bestGrid(lines, faces, config);
  if (!grid) return [];
  const snapped = { xs: snapEdges(grid.xs, lines.xs), ys: snapEdges(grid.ys, lines.ys) };
  const [columns, rows] = [grid.xs.length - 1, grid.ys.length - 1];
  const cells = cellsOf(snapped).flatMap((cell) => {
    const holdsFace = hasFace(cell, faces, config);
    if (!isAlive(maps, cell, holdsFace, config)) return [];
    const box: Box = [cell[0] / FRAME_WIDTH, cell[1] / FRAME_HEIGHT, cell[2] / FRAME_WIDTH, cell[3] / FRAME_HEIGHT];
    return [{ box, kind: 'boxed' as const, score: holdsFace ? 3.8 : 3, detail: { grid: `${columns}x${rows}` } }];
  });
  if (cells.length < Math.max(4, Math.ceil(config.grid_min_occupancy * columns * rows))) return [];
  return cells.slice(0, config.grid_max_cells);
}

function bestGrid(lines: Lines, faces: readonly FaceInFrame[], config: AnalysisConfig): Grid | undefined {
  const edgesOf = (middles: number[], size: number, along: readonly number[]) =>
    gridAxes(middles, config.grid_pitch_fit)
      .filter((axis) => axis.length >= LEAST_LINES)
      .map((axis) => cellEdges(axis, size))
      .filter((edges) => edgeSupport(edges, along, 0.15) >= config.grid_min_border_support)
      .map((edges) => ({ edges, fit: edgeSupport(edges, along, 0.05) }));
  const across = edgesOf(
    faces.map(({ cx }) => cx),
    FRAME_WIDTH,
    lines.xs,
  );
  const down = edgesOf(
    faces.map(({ cy }) => cy),
    FRAME_HEIGHT,
    lines.ys,
  );
  let best: { grid: Grid; fit: number; share: number } | undefined;
  for (const { edges: xs, fit: fitX } of across) {
    for (const { edges: ys, fit: fitY } of down) {
      const cells = cellsOf({ xs, ys });
      if (cells.length > config.grid_max_cells) continue;
      const share = cells.filter((cell) => hasFace(cell, faces, config)).length / cells.length;
      if (share < config.grid_min_face_cells) continue;
      const fit = fitX + fitY;
      if (!best || fit > best.fit || (fit === best.fit && share > best.share)) best = { grid: { xs, ys }, fit, share };
    }
  }
  return best?.grid;
}

type Cell = readonly [x0: number, y0: number, x1: number, y1: number];

/** Row by row. */
const cellsOf = ({ xs, ys }: Grid): Cell[] =>
  ys.slice(1).flatMap((y1, row) => xs.slice(1).map((x1, column): Cell => [xs[column], ys[row], x1, y1]));

const hasFace = ([x0, y0, x1, y1]: Cell, faces: readonly FaceInFrame[], config: AnalysisConfig): boolean =>
  faces.some(
    ({ cx, cy, area }) =>
      area >= f32(config.grid_face_min_area) &&
      cx > f32(x0 / FRAME_WIDTH) &&
      cx < f32(x1 / FRAME_WIDTH) &&
      cy > f32(y0 / FRAME_HEIGHT) &&
      cy < f32(y1 / FRAME_HEIGHT),
  );

function isAlive({ sums }: WindowMaps, [x0, y0, x1, y1]: Cell, holdsFace: boolean, config: AnalysisConfig): boolean {
  const inner = [x0 + INSET, y0 + INSET, x1 - INSET, y1 - INSET] as const;
  if (boxMean(sums.activity, ...inner) < config.grid_min_cell_act) return false;
  return holdsFace || boxMean(sums.skin, ...inner) >= config.grid_min_cell_skin;
}

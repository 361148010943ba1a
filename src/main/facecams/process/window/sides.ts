import { clamp } from '../../../../shared/clamp.ts';
import { type Box, FRAME_HEIGHT, FRAME_PIXELS, FRAME_WIDTH, type Frame, type PixelBox } from '../frames/frame.ts';
import { f32 } from '../numbers/rounding.ts';
import { gradientReader, ONE_WAY } from './gradients.ts';
import { boxSum, type Integral, integralOfMask } from './integral.ts';
import { type OpenCv, withMats } from './opencv.ts';
import { closeLevel, closeUpright, type EdgeSums } from './window-maps.ts';

/** A line may lie this many pixels off. */
const REACH = 2;

/** The part of an upright line from row `from` to row `to` that is drawn, on the best (or weakest) column nearby. */
export function uprightDensity(sums: Integral, x: number, from: number, to: number, length: number, weakest = false) {
  let found = weakest ? Infinity : -Infinity;
  for (let at = x - REACH; at <= x + REACH; at++) {
    const column = clamp(at, 0, FRAME_WIDTH - 1);
    const density = boxSum(sums, column, from, column + 1, to) / Math.max(length, 1);
    if (weakest ? density < found : density > found) found = density;
  }
  return found;
}

export function levelDensity(sums: Integral, y: number, from: number, to: number, length: number, weakest = false) {
  let found = weakest ? Infinity : -Infinity;
  for (let at = y - REACH; at <= y + REACH; at++) {
    const row = clamp(at, 0, FRAME_HEIGHT - 1);
    const density = boxSum(sums, from, row, to, row + 1) / Math.max(length, 1);
    if (weakest ? density < found : density > found) found = density;
  }
  return found;
}

/** A side on the frame's own edge has no line that could be drawn. */
export const onLeft = (x: number) => x <= 1;
export const onRight = (x: number) => x >= FRAME_WIDTH - 2;
export const onTop = (y: number) => y <= 1;
export const onBottom = (y: number) => y >= FRAME_HEIGHT - 2;

/** How much of each side is drawn; null on the frame's edge. */
function sidesOf({ vedge, hedge }: EdgeSums, [x0, y0, x1, y1]: PixelBox): (number | null)[] {
  const w = Math.max(x1 - x0, 1);
  const h = Math.max(y1 - y0, 1);
  return [
    onLeft(x0) ? null : uprightDensity(vedge, x0, y0, y1, h),
    onRight(x1) ? null : uprightDensity(vedge, x1, y0, y1, h),
    onTop(y0) ? null : levelDensity(hedge, y0, x0, x1, w),
    onBottom(y1) ? null : levelDensity(hedge, y1, x0, x1, w),
  ];
}

const meanOf = (sides: readonly (number | null)[]) => sides.reduce<number>((sum, side) => sum + (side ?? 1), 0) / 4;

/** Pixels of a box whose numbers are taken as 32-bit floats. */
export const pixelBoxF32 = ([x0, y0, x1, y1]: Box): PixelBox => [
  clamp(Math.trunc(f32(f32(x0) * FRAME_WIDTH)), 0, FRAME_WIDTH),
  clamp(Math.trunc(f32(f32(y0) * FRAME_HEIGHT)), 0, FRAME_HEIGHT),
  clamp(Math.trunc(f32(f32(x1) * FRAME_WIDTH)), 0, FRAME_WIDTH),
  clamp(Math.trunc(f32(f32(y1) * FRAME_HEIGHT)), 0, FRAME_HEIGHT),
];

export const pixelBox = ([x0, y0, x1, y1]: Box): PixelBox => [
  clamp(Math.trunc(x0 * FRAME_WIDTH), 0, FRAME_WIDTH),
  clamp(Math.trunc(y0 * FRAME_HEIGHT), 0, FRAME_HEIGHT),
  clamp(Math.trunc(x1 * FRAME_WIDTH), 0, FRAME_WIDTH),
  clamp(Math.trunc(y1 * FRAME_HEIGHT), 0, FRAME_HEIGHT),
];

/** How well the box is framed over a whole window. */
export const sideStrengthInWindow = (sums: EdgeSums, box: Box): number => f32(meanOf(sidesOf(sums, pixelBoxF32(box))));

/** How well it is framed in a single frame. */
export const sideStrength = (sums: EdgeSums, box: Box): number => meanOf(sidesOf(sums, pixelBox(box)));

/** The same for the sides clear of the frame's edges alone. */
export function drawnSideStrength(sums: EdgeSums, box: Box): number {
  const drawn = sidesOf(sums, pixelBox(box)).filter((side) => side !== null);
  return drawn.length === 0 ? 1 : drawn.reduce((sum, side) => sum + side, 0) / drawn.length;
}

/** Reads the edges of single frames. */
export function edgesOfFrame(cv: OpenCv, frame: Frame): EdgeSums {
  const upright = new Uint8Array(FRAME_PIXELS);
  const level = new Uint8Array(FRAME_PIXELS);
  withMats(cv, (mat) => {
    const found = gradientReader(cv, mat)(frame);
    const [gx, gy, size] = [found.gx.data32F, found.gy.data32F, found.size.data32F];
    for (let i = 0; i < FRAME_PIXELS; i++) {
      if (size[i] < found.threshold) continue;
      const x = Math.abs(gx[i]);
      const y = Math.abs(gy[i]);
      if (x > f32(y * ONE_WAY)) upright[i] = 1;
      if (y > f32(x * ONE_WAY)) level[i] = 1;
    }
  });
  return { vedge: integralOfMask(closeUpright(cv, upright)), hedge: integralOfMask(closeLevel(cv, level)) };
}

/** A shorter stretch beside a box tells nothing. */
const SHORTEST_STRETCH = 8;

/** How many of the box's sides go on as a line beyond it, as the lines of a wall of cams do. */
export function continuingSides({ vedge, hedge }: EdgeSums, [x0, y0, x1, y1]: PixelBox): number {
  const down = Math.max(16, Math.trunc(0.3 * (y1 - y0)));
  const across = Math.max(16, Math.trunc(0.3 * (x1 - x0)));
  const [above, below] = [Math.max(0, y0 - down), Math.min(FRAME_HEIGHT, y1 + down)];
  const [before, after] = [Math.max(0, x0 - across), Math.min(FRAME_WIDTH, x1 + across)];
  const column = (x: number, from: number, to: number) =>
    to - from < SHORTEST_STRETCH ? 0 : boxSum(vedge, x, from, x + 1, to) / (to - from);
  const row = (y: number, from: number, to: number) =>
    to - from < SHORTEST_STRETCH ? 0 : boxSum(hedge, from, y, to, y + 1) / (to - from);
  const sides = [
    ...[x0, x1 - 1].map((x) => Math.max(column(x, above, y0), column(x, y1, below))),
    ...[y0, y1 - 1].map((y) => Math.max(row(y, before, x0), row(y, x1, after))),
  ];
  return sides.filter((side) => side >= 0.5).length;
}

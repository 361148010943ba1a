import { clamp } from '../../../../shared/clamp.ts';
import { hashSetOrder } from '../numbers/hash-order.ts';
import { f32, roundDecimalF32, roundHalfEven } from '../numbers/rounding.ts';

/** The middles of a wall's columns, or of its rows. */
type Axis = readonly number[];

/** All even spacings that fit most of the faces' middles, the narrowest first. */
export function gridAxes(middles: readonly number[], leastFit: number): Axis[] {
  if (middles.length < 3) return [];
  const sorted = middles.toSorted((a, b) => a - b);
  const gaps = sorted.flatMap((from, place) => sorted.slice(place + 1).map((to) => f32(to - from)));
  const pitches = gaps.filter((gap) => gap >= f32(0.06) && gap <= f32(0.5)).map((gap) => roundDecimalF32(gap, 3));
  return [...new Set(pitches)].sort((a, b) => a - b).flatMap((pitch) => axisOf(sorted, pitch, leastFit));
}

function axisOf(middles: readonly number[], pitch: number, leastFit: number): Axis[] {
  const tolerance = Math.max(f32(f32(0.22) * pitch), f32(0.015));
  const phase = (middle: number) => f32(middle % pitch);
  let fitting: readonly number[] = [];
  for (const candidate of hashSetOrder(middles.map((middle) => roundDecimalF32(phase(middle), 4)))) {
    const near = middles.filter((middle) => {
      const away = f32(Math.abs(f32(phase(middle) - candidate)));
      return Math.min(away, f32(pitch - away)) <= tolerance;
    });
    if (near.length > fitting.length) fitting = near;
  }
  if (fitting.length < Math.ceil(leastFit * middles.length)) return [];

  const offset = f32(medianF32(fitting.map(phase)) % pitch);
  const places = fitting
    .map((middle) => f32(offset + f32(roundHalfEven(f32(f32(middle - offset) / pitch)) * pitch)))
    .sort((a, b) => a - b);
  const axis: number[] = [];
  for (const place of places) {
    const last = axis.at(-1);
    if (last === undefined || f32(place - last) > f32(f32(0.35) * pitch)) axis.push(place);
  }
  return [axis];
}

function medianF32(values: readonly number[]): number {
  const sorted = values.toSorted((a, b) => a - b);
  const upper = sorted[Math.floor(sorted.length / 2)];
  return sorted.length % 2 === 1 ? upper : f32(f32(sorted[sorted.length / 2 - 1] + upper) / 2);
}

/** The pixels at which the cells around an axis' middles begin and end. */
export function cellEdges(axis: Axis, size: number): number[] {
  const last = axis.length - 1;
  const spacing = f32(f32(f32(f32(axis[1] - axis[0]) + axis[last]) - axis[last - 1]) / 2);
  const between = axis.slice(1).map((middle, place) => f32(f32(axis[place] + middle) / 2));
  const edges = [f32(axis[0] - f32(spacing / 2)), ...between, f32(axis[last] + f32(spacing / 2))];
  return edges.map((edge) => Math.trunc(clamp(f32(edge * size), 0, size)));
}

const spacingOf = (edges: readonly number[]) => (edges[edges.length - 1] - edges[0]) / (edges.length - 1);
const LEAST_REACH = 8;

/** The share of the inner edges that lie near a line; `reach` is a share of a cell. */
export function edgeSupport(edges: readonly number[], lines: readonly number[], reach: number): number {
  const most = Math.max(LEAST_REACH, Math.trunc(reach * spacingOf(edges)));
  const inner = edges.slice(1, -1);
  return inner.filter((edge) => lines.some((line) => Math.abs(line - edge) <= most)).length / inner.length;
}

/** Moves edges onto the lines close to them, unless that makes a cell too narrow. */
export function snapEdges(edges: readonly number[], lines: readonly number[]): readonly number[] {
  const spacing = spacingOf(edges);
  const most = Math.max(LEAST_REACH, Math.trunc(0.33 * spacing));
  const snapped = edges.map((edge) => {
    let nearest: number | undefined;
    for (const line of lines) {
      const away = Math.abs(line - edge);
      if (away <= most && (nearest === undefined || away < Math.abs(nearest - edge))) nearest = line;
    }
    return nearest ?? edge;
  });
  const narrowest = Math.max(LEAST_REACH, Math.trunc(0.6 * spacing));
  return snapped.slice(1).some((edge, place) => edge - snapped[place] < narrowest) ? edges : snapped;
}

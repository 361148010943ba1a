import { clamp } from '../../../../shared/clamp.ts';
import { blockSample, type PixelGrid } from '../../../../shared/project/pixelate.ts';

/** One channel of a picture tells so many places apart. */
export const STRIP = 256;
/** At this distance a step of a channel still stands for half a pixel. */
const FARTHEST_MOVE = 63;

/** How far each pixel is moved so that a whole block shows the colour of its middle. All is in device pixels. */
export interface PixelateMap {
  /** What a channel's whole range stands for. */
  scale: number;
  /** Pixels that are farther from their middle get there in several moves. */
  passes: number;
  /** A lookup table for every run of 256 columns, and of rows. */
  columns: string[];
  rows: string[];
}

export function pixelateMap({ across, down }: PixelGrid, width: number, height: number): PixelateMap | undefined {
  if (width <= 0 || height <= 0) return undefined;
  const movesAlong = (count: number, length: number) =>
    Array.from({ length: Math.ceil(length) }, (_, at) => blockSample(at, count, length) - at);
  const columns = movesAlong(across, width);
  const rows = movesAlong(down, height);
  const farthest = [...columns, ...rows].reduce((most, move) => Math.max(most, Math.abs(move)), 0);
  const scale = 2 * clamp(farthest, 1, FARTHEST_MOVE) + 2;
  return {
    scale,
    passes: Math.max(1, Math.ceil(farthest / FARTHEST_MOVE)),
    columns: tables(columns, scale),
    rows: tables(rows, scale),
  };
}

function tables(moves: readonly number[], scale: number): string[] {
  return Array.from({ length: Math.ceil(moves.length / STRIP) }, (_, run) =>
    Array.from({ length: STRIP }, (_, at) => tableEntry(moves[run * STRIP + at] ?? 0, scale)).join(' '),
  );
}

function tableEntry(move: number, scale: number): string {
  const held = clamp(move, -FARTHEST_MOVE, FARTHEST_MOVE);
  const step = clamp(Math.round(127.5 + (255 * held) / scale), 0, 255);
  return ((step + 0.25) / 255).toFixed(3);
}

import { FRAME_HEIGHT, FRAME_PIXELS, FRAME_WIDTH } from '../frames/frame.ts';
import { f32 } from '../numbers/rounding.ts';
import type { WindowMaps } from './window-maps.ts';

/** Lines closer than this are one. */
const APART = 5;

/** The columns and rows along which persistent edges run, with the frame's own edges. */
export interface Lines {
  readonly xs: readonly number[];
  readonly ys: readonly number[];
}

export function findLines(
  { vedge, hedge }: Pick<WindowMaps, 'vedge' | 'hedge'>,
  config: { readonly min_line_len: number; readonly max_lines: number },
): Lines {
  const columns = longestRuns(vedge, FRAME_WIDTH, 1, FRAME_WIDTH, f32(config.min_line_len * FRAME_HEIGHT));
  const rows = longestRuns(hedge, FRAME_HEIGHT, FRAME_WIDTH, 1, f32(config.min_line_len * FRAME_WIDTH));
  return { xs: strongest(columns, config.max_lines), ys: strongest(rows, config.max_lines) };
}

/** For each column (or row) the longest run of edge pixels along it, or 0 where that is too short for a line. */
function longestRuns(mask: Uint8Array, count: number, nextLine: number, nextPixel: number, least: number): number[] {
  const length = FRAME_PIXELS / count;
  return Array.from({ length: count }, (_, line) => {
    let run = 0;
    let longest = 0;
    for (let step = 0, at = line * nextLine; step < length; step++, at += nextPixel) {
      run = mask[at] ? run + 1 : 0;
      if (run > longest) longest = run;
    }
    return longest < least ? 0 : longest;
  });
}

function strongest(runs: readonly number[], most: number): number[] {
  const taken: number[] = [];
  for (const place of [...runs.keys()].sort((a, b) => runs[b] - runs[a])) {
    if (runs[place] === 0 || taken.length >= most) break;
    if (taken.every((other) => Math.abs(other - place) >= APART)) taken.push(place);
  }
  return [...new Set([0, ...taken, runs.length - 1])].sort((a, b) => a - b);
}

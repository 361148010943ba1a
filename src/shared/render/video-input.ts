import { decimal, time } from './numbers.ts';
import { addInput, type Graph } from './render-plan.ts';

/**
 * Transport streams have no index: FFmpeg starts somewhere in them and shows nothing before the next keyframe. They
 * are read from so many seconds further ahead, which is longer than keyframes are apart.
 */
const AHEAD = 10;
/** A frame's time may be rounded down. */
const ROUNDING = 0.0005;

/** Opens the pictures of a video at a time of its own, and gives the start of a statement that reads them from there. */
export function videoInput(graph: Graph, path: string, from: number, seconds: number, options: string[] = []): string {
  const ahead = /\.ts$/i.test(path) ? Math.min(from, AHEAD) : 0;
  const input = addInput(graph, ...options, '-ss', time(from - ahead), '-t', time(seconds + ahead), '-an', '-i', path);
  const start = decimal(Math.max(0, ahead - ROUNDING), 6);
  const filters = [
    ...(ahead > 0 ? [`trim=start=${start}`, `setpts=PTS-${time(ahead)}/TB`] : []),
    ...(graph.bt601?.has(path) ? ['colormatrix=bt601:bt709'] : []),
  ];
  return `[${input}:v]${filters.map((filter) => `${filter},`).join('')}`;
}

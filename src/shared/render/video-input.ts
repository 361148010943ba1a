import type { Media } from '../project/media.ts';
import { decimal, time } from './numbers.ts';
import { addInput, type Graph } from './render-plan.ts';
import { isTransportStream } from './transport-stream.ts';

/**
 * Transport streams have no index: FFmpeg starts somewhere in them and shows nothing before the next keyframe. They
 * are read from so many seconds further ahead, which is longer than keyframes are apart.
 */
const AHEAD = 10;
/** A frame's time may be rounded down. */
const ROUNDING = 0.0005;

export type VideoFile = Pick<Media, 'path' | 'hasAudio'>;

/** Opens the pictures of a video at a time of its own, and gives the start of a statement that reads them from there. */
export function videoInput(
  graph: Graph,
  { path, hasAudio }: VideoFile,
  from: number,
  seconds: number,
  options: string[] = [],
): string {
  const isStream = isTransportStream(path);
  const ahead = isStream ? Math.min(from, AHEAD) : 0;
  const part = ['-ss', time(from - ahead), '-t', time(seconds + ahead)];
  // A stream may change its size. FFmpeg would then start the whole graph anew, in the middle of the edit.
  const input = addInput(graph, ...options, ...part, '-reinit_filter', '0', '-i', path);
  if (isStream && hasAudio) graph.filters.push(`[${input}:a]anullsink`);
  // Pixels that are wide or high become squares, as the media record counts them.
  const filters = [`[${input}:v]scale=round(iw*sar):ih`];
  if (ahead > 0) {
    const start = decimal(Math.max(0, ahead - ROUNDING), 6);
    filters.push(`trim=start=${start}`, `setpts=PTS-${time(ahead)}/TB`);
  }
  const colours = graph.colours?.get(path);
  if (colours) filters.push(colours);
  return `${filters.join()},`;
}

import { clamp } from '../../../../shared/clamp.ts';

const PX_PER_LINE = 4;
const LINES = { least: 12, most: 240 } as const;

/** How many lines a block of this width draws of its sound. */
export const waveformPoints = (width: number) => clamp(Math.ceil(width / PX_PER_LINE), LINES.least, LINES.most);

/** The loudest stored peak of every part of a stretch of a file. Times are in seconds. */
export function waveformWindow(
  peaks: readonly number[],
  fileDuration: number,
  from: number,
  duration: number,
  points: number,
): number[] {
  if (peaks.length === 0 || fileDuration <= 0 || duration <= 0 || points <= 0) return [];
  const peakAt = (time: number) => (time / fileDuration) * peaks.length;
  const first = clamp(Math.floor(peakAt(from)), 0, peaks.length - 1);
  const last = clamp(Math.ceil(peakAt(from + duration)), first + 1, peaks.length);
  const count = Math.min(Math.max(1, Math.round(points)), last - first);
  const edge = (bucket: number) => (bucket * (last - first)) / count;
  return Array.from({ length: count }, (_, bucket) =>
    Math.max(0, ...peaks.slice(first + Math.floor(edge(bucket)), first + Math.ceil(edge(bucket + 1)))),
  );
}

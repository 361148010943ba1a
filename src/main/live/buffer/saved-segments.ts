import type { RecordedRange } from '../../../shared/live/buffer-status.ts';

/** A segment of a recording, on disk. */
export interface SavedSegment {
  /** Its place in the recording. */
  readonly sequence: number;
  readonly file: string;
  /** Epoch ms on the stream's clock. */
  readonly start: number;
  /** Seconds. */
  readonly duration: number;
  /** The header that it needs; null for MPEG-TS, which needs none. */
  readonly initFile: string | null;
  /** What it was recorded from: neighbours of one variant fit together. */
  readonly variant: string;
  readonly afterBreak: boolean;
}

export const endOf = ({ start, duration }: Pick<SavedSegment, 'start' | 'duration'>) => start + duration * 1000;

/** A lost segment must not cost the user the next clips: over so short a hole the picture stands still. */
const CLOSED_HOLE_MS = 10_000;

export function rangesOf(segments: readonly SavedSegment[]): RecordedRange[] {
  const ranges: { start: number; end: number }[] = [];
  for (const segment of segments) {
    const last = ranges.at(-1);
    const end = endOf(segment);
    if (last && segment.start - last.end <= CLOSED_HOLE_MS) last.end = Math.max(last.end, end);
    else ranges.push({ start: segment.start, end });
  }
  return ranges;
}

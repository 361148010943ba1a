import type { RecordedRange } from '../../../shared/live/buffer-status.ts';
import { endOf, type SegmentFile } from '../../hls/segment-runs.ts';

/** A segment of a recording. */
export interface SavedSegment extends SegmentFile {
  /** Its place in the recording. */
  readonly sequence: number;
}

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

import type { RecordedRange } from '../../../shared/live/buffer-status.ts';
import { endOf, hasHole, runsOf, type SegmentFile } from '../../hls/segment-runs.ts';

const COMPARED_SECONDS = 20;
/** With less the sounds hardly overlap. */
const LEAST_SECONDS = 10;

/** Over a break or a hole the sound leaves the stream's clock. */
const unbroken = (segments: readonly SegmentFile[]): RecordedRange[] =>
  runsOf(segments).flatMap((run) => {
    const [first, last] = [run[0], run.at(-1)];
    return first && last && !hasHole(run) ? [{ start: first.start, end: endOf(last) }] : [];
  });

/** The newest time that both have recorded in one piece. */
export function commonStretch(first: readonly SegmentFile[], second: readonly SegmentFile[]): RecordedRange | null {
  const shared = unbroken(first).flatMap((one) =>
    unbroken(second).map((other) => ({
      start: Math.max(one.start, other.start),
      end: Math.min(one.end, other.end),
    })),
  );
  const long = shared.filter(({ start, end }) => end - start >= LEAST_SECONDS * 1000);
  const newest = long.toSorted((left, right) => right.end - left.end)[0];
  return newest ? { ...newest, start: Math.max(newest.start, newest.end - COMPARED_SECONDS * 1000) } : null;
}

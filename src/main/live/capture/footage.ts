import { setTimeout as sleep } from 'node:timers/promises';
import { endOf, type SegmentFile } from '../../hls/segment-runs.ts';
import { isLeaving } from '../../media/running-captures.ts';
import type { Recording } from '../buffer/recording.ts';

/** What the page shows may still be on its way to the disk. */
const ARRIVAL_MS = 4000;
const LOOK_MS = 50;
/** Times are rounded on their way. */
const ROUNDING_MS = 100;
/** A clip "of now" ends with the recording, unless that has stood still for so long. */
const NOW_MS = 15_000;

/** Where a clip ends that was asked for by the computer's clock. */
export function latestEnd({ saved }: Recording, endAt: number): number {
  const last = saved.at(-1);
  const recorded = last ? endOf(last) : 0;
  return recorded < endAt && endAt - recorded < NOW_MS ? recorded : endAt;
}

export interface Footage {
  readonly segments: readonly SegmentFile[];
  /** When the first picture is seen. */
  readonly from: number;
}

/** The segments that cover a stretch; null when it isn't recorded. The last one may still arrive. */
export async function footageOf(recording: Recording, from: number, to: number): Promise<Footage | null> {
  const isThere = () => {
    const last = recording.saved.at(-1);
    return last !== undefined && endOf(last) >= to - ROUNDING_MS;
  };
  recording.hurry();
  for (let waited = 0; !isThere() && waited < ARRIVAL_MS && !isLeaving(); waited += LOOK_MS) await sleep(LOOK_MS);
  const covers = recording.status.ranges.some(
    ({ start, end }) => start <= from + ROUNDING_MS && end >= to - ROUNDING_MS,
  );
  if (!covers) return null;
  const segments = recording.saved.filter((segment) => endOf(segment) > from && segment.start < to);
  const [first] = segments;
  // Where nothing is recorded at first, the clip begins with what comes next.
  return first ? { segments, from: Math.max(from, first.start) } : null;
}

import { mkdtemp, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { cutJoined } from './cut-joined.ts';
import { joinSegments } from './join-segments.ts';
import type { SegmentFile } from './segment-runs.ts';

export interface Cut {
  /** They cover what is cut. */
  readonly segments: readonly SegmentFile[];
  /** For what is needed on the way. */
  readonly folder: string;
  /** In ms on the stream's clock. */
  readonly from: number;
  readonly to: number;
  readonly output: string;
}

/**
 * Makes an MP4 file out of a stretch of a stream, without encoding where that is possible. It takes two steps: cut out
 * of the segments at once, the clip would have no picture at first.
 */
export async function cutSegments({ segments, folder, from, to, output }: Cut): Promise<void> {
  const workFolder = await mkdtemp(join(folder, 'cut-'));
  try {
    const joined = await joinSegments(segments, workFolder);
    const { start } = segments[0] as SegmentFile;
    await cutJoined({ joined, from: (from - start) / 1000, to: (to - start) / 1000, output });
  } finally {
    await rm(workFolder, { recursive: true, force: true });
  }
}

import { mkdtemp, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { z } from 'zod';
import { runFfmpeg, runFfprobe } from '../tools/ffmpeg.ts';
import { joinSegments } from './join-segments.ts';
import { endOf, runsOf, type SegmentFile } from './segment-runs.ts';

export interface Cut {
  /** They cover what is cut. */
  readonly segments: readonly SegmentFile[];
  /** For what is needed on the way: on the segments' own disk. */
  readonly folder: string;
  /** In ms on the stream's clock. */
  readonly from: number;
  readonly to: number;
  readonly output: string;
}

/**
 * Makes an MP4 file out of a stretch of a stream, without encoding where that is possible. It takes two steps: cut out
 * of the segments at once, the clip would have no picture at first. Here the frames before the start stay in the file,
 * hidden by its edit list.
 */
export async function cutSegments({ segments, folder, from, to, output }: Cut): Promise<void> {
  const workFolder = await mkdtemp(join(folder, 'cut-'));
  try {
    const joined = await joinSegments(segments, workFolder);
    const { offset, length } = await placeIn(joined, segments, from, to);
    const place = ['-ss', offset.toFixed(6), '-i', joined, '-t', length.toFixed(6)];
    const { code, stderr } = await runFfmpeg([
      ...['-nostdin', '-v', 'error', '-y', ...place, '-map', '0', '-c', 'copy', '-movflags', '+faststart', output],
    ]);
    if (code !== 0) throw new Error(`a clip can't be written: ${stderr}`);
  } finally {
    await rm(workFolder, { recursive: true, force: true });
  }
}

const Time = z.string().transform(Number);
const ProbeSchema = z.object({
  streams: z.array(z.object({ start_time: Time, duration: Time })).min(1),
  packets: z.array(z.object({ pts_time: Time, dts_time: Time })).default([]),
});

/** Where a stretch lies in the joined file, in seconds. */
async function placeIn(joined: string, segments: readonly SegmentFile[], from: number, to: number) {
  const first = segments[0] as SegmentFile;
  const wholeLength = (endOf(segments.at(-1) as SegmentFile) - first.start) / 1000;
  let end = (to - first.start) / 1000;
  if (runsOf(segments).length > 1) {
    // At a break FFmpeg closes what is missing: the end is found from behind.
    const { duration } = await probe(joined, 0, 0.1);
    end += Math.min(0, duration - wholeLength);
  }
  const { start, packets } = await probe(joined, end - 0.3, end + 0.6);
  // The sound begins a little before the picture, from which the clock counts.
  const offset = (from - first.start) / 1000 + start;
  return { offset, length: lengthUpTo(end + start, packets, offset) };
}

async function probe(file: string, from: number, to: number) {
  const { code, stdout, stderr } = await runFfprobe([
    ...['-v', 'error', '-select_streams', 'v:0', '-read_intervals', `${Math.max(0, from)}%${to}`],
    ...['-show_entries', 'stream=start_time,duration:packet=pts_time,dts_time', '-of', 'json', file],
  ]);
  if (code !== 0) throw new Error(`a joined stream can't be read: ${stderr}`);
  const { streams, packets } = ProbeSchema.parse(JSON.parse(stdout));
  const { start_time: start, duration } = streams[0] as (typeof streams)[number];
  return { start, duration, packets: packets.map(({ pts_time: shown, dts_time: decoded }) => ({ shown, decoded })) };
}

interface Packet {
  readonly shown: number;
  readonly decoded: number;
}

/**
 * FFmpeg counts a copy's length by decoding times, while pictures are shown in another order. So the copy ends before
 * the first packet from which on all pictures come after the end, and after all that came before.
 */
export function lengthUpTo(end: number, packets: readonly Packet[], offset: number): number {
  const next = packets.findIndex((_, index) => {
    const later = Math.min(...packets.slice(index).map(({ shown }) => shown));
    return later >= end - HALF_PICTURE && packets.slice(0, index).every(({ shown }) => shown < later);
  });
  const stop = packets[next]?.decoded;
  return stop === undefined ? end + 1 - offset : stop - HALF_PICTURE - offset;
}
/** Of 60 pictures a second, in seconds. */
const HALF_PICTURE = 0.008;

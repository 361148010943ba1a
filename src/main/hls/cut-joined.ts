import { z } from 'zod';
import { runFfmpeg, runFfprobe } from '../tools/ffmpeg.ts';
import { soundCoding } from './sound-in-step.ts';

/** A stretch of a file that whole segments were joined to, in seconds from its first picture. */
interface JoinedCut {
  readonly joined: string;
  readonly from: number;
  readonly to: number;
  /** Sound that comes by itself, and the seconds from its own beginning at which the stretch starts. */
  readonly sound?: { readonly file: string; readonly from: number };
  readonly output: string;
}

/** Writes the stretch as an MP4 file. The frames before its start stay in the file, hidden by its edit list. */
export async function cutJoined({ joined, from, to, sound, output }: JoinedCut): Promise<void> {
  const { start, packets } = await probeJoined(joined, to - 0.3, to + 0.6);
  // The sound may begin a little before the picture, from which we count.
  const offset = from + start;
  const length = lengthUpTo(to + start, packets, offset);
  const inputs = ['-ss', offset.toFixed(6), '-i', joined];
  const soundFrom = sound ? Math.max(0, sound.from) : offset;
  if (sound) inputs.push('-ss', soundFrom.toFixed(6), '-i', sound.file);
  const coding = await soundCoding(sound?.file ?? joined, soundFrom, soundFrom + length);
  const { code, stderr } = await runFfmpeg([
    ...['-nostdin', '-v', 'error', '-y', ...inputs, '-t', length.toFixed(6), '-map', '0:v:0', '-c:v', 'copy'],
    ...[...(coding ? ['-map', sound ? '1:a:0' : '0:a:0', ...coding] : []), '-movflags', '+faststart', output],
  ]);
  if (code !== 0) throw new Error(`a clip can't be written: ${stderr}`);
}

const Time = z.string().transform(Number);
const ProbeSchema = z.object({
  streams: z.array(z.object({ start_time: Time })).min(1),
  packets: z.array(z.object({ pts_time: Time, dts_time: Time })).default([]),
});

/** The pictures of a joined file, with the packets of a stretch. */
async function probeJoined(file: string, from: number, to: number) {
  const { code, stdout, stderr } = await runFfprobe([
    ...['-v', 'error', '-select_streams', 'v:0', '-read_intervals', `${Math.max(0, from)}%${to}`],
    ...['-show_entries', 'stream=start_time:packet=pts_time,dts_time', '-of', 'json', file],
  ]);
  if (code !== 0) throw new Error(`a joined stream can't be read: ${stderr}`);
  const { streams, packets } = ProbeSchema.parse(JSON.parse(stdout));
  const { start_time: start } = streams[0] as (typeof streams)[number];
  return { start, packets: packets.map(({ pts_time: shown, dts_time: decoded }) => ({ shown, decoded })) };
}

interface Packet {
  readonly shown: number;
  readonly decoded: number;
}

/**
 * FFmpeg counts a copy's length by decoding times, while pictures are shown in another order. So the copy ends before
 * the first packet from which on all pictures come after the end, and after all that came before.
 */
function lengthUpTo(end: number, packets: readonly Packet[], offset: number): number {
  const next = packets.findIndex((_, index) => {
    const later = Math.min(...packets.slice(index).map(({ shown }) => shown));
    return later >= end - HALF_PICTURE && packets.slice(0, index).every(({ shown }) => shown < later);
  });
  const stop = packets[next]?.decoded;
  return stop === undefined ? end + 1 - offset : stop - HALF_PICTURE - offset;
}
/** Of 60 pictures a second, in seconds. */
const HALF_PICTURE = 0.008;

import { z } from 'zod';
import { segmentsInput } from '../../hls/join-segments.ts';
import { isUnheard } from '../../hls/late-sound.ts';
import type { SegmentFile } from '../../hls/segment-runs.ts';
import { runFfmpeg, runFfprobe } from '../../tools/ffmpeg.ts';
import { SHIFT_RATE } from './sound-shift.ts';

const ProbeSchema = z.object({
  streams: z.array(z.object({ codec_type: z.string(), start_time: z.string().transform(Number) })),
});

/** What is heard from a time on, in epoch ms on the stream's clock; null for a stream without sound. */
export async function soundOf(segments: readonly SegmentFile[], folder: string, from: number, seconds: number) {
  const covering = segments.filter(({ start, duration }) => {
    return start + duration * 1000 > from && start < from + seconds * 1000;
  });
  const [first] = covering;
  if (!first) return null;
  const start = await firstPicture(first, folder);
  if (start === null) return null;
  const input = ['-nostdin', '-v', 'error', '-copyts', ...segmentsInput(covering, folder), '-map', '0:a:0'];
  // Where sound has dropped out is silence, or all that follows would seem to come too early.
  const filled = ['-af', `asetpts=PTS-${start}/TB,aresample=async=1:first_pts=0`];
  const output = [...filled, '-ac', '1', '-ar', `${SHIFT_RATE}`, '-f', 's16le', '-'];
  const { code, bytes, stderr } = await runFfmpeg([...input, ...output], {
    cwd: folder,
    bytes: true,
    background: true,
  });
  if (code !== 0 && isUnheard(stderr)) return null;
  if (code !== 0) throw new Error(`a stream's sound can't be read: ${stderr}`);
  const skipped = Math.max(0, Math.round(((from - first.start) / 1000) * SHIFT_RATE));
  const length = Math.min(seconds * SHIFT_RATE, Math.floor(bytes.length / 2) - skipped);
  if (length <= 0) return null;
  return Float32Array.from({ length }, (_, sample) => bytes.readInt16LE(2 * (skipped + sample)) / 2 ** 15);
}

/** When a segment's pictures begin by the stream's own times, in seconds; null for a stream without sound. */
async function firstPicture(segment: SegmentFile, folder: string): Promise<number | null> {
  const fields = ['-v', 'error', '-show_entries', 'stream=codec_type,start_time', '-of', 'json'];
  const { code, stdout, stderr } = await runFfprobe([...fields, ...segmentsInput([segment], folder)], { cwd: folder });
  if (code !== 0) throw new Error(`a segment can't be read: ${stderr}`);
  const { streams } = ProbeSchema.parse(JSON.parse(stdout));
  const startOf = (kind: string) => streams.find(({ codec_type }) => codec_type === kind)?.start_time;
  const sound = startOf('audio');
  return sound === undefined ? null : (startOf('video') ?? sound);
}

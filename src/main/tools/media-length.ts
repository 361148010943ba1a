import { fileInput } from '../../shared/render/file-input.ts';
import { runFfprobe } from './ffmpeg.ts';

/** Later than any file goes on: what is read from there is its end. */
const END = '999999%';

const endArgs = (path: string) => [
  ...['-v', 'error', '-read_intervals', END, '-show_entries', 'packet=codec_type,pts_time,duration_time'],
  ...['-of', 'csv=p=0', ...fileInput(path)],
];

/** On the file's own clock, where its last picture or sound ends; null when that can't be told. */
export async function endOfMedia(path: string): Promise<number | null> {
  const { stdout } = await runFfprobe(endArgs(path));
  const packets = [...stdout.matchAll(/^(?:video|audio),([\d.]+),([\d.]*)/gm)];
  return packets.reduce<number | null>((end, [, at, length]) => Math.max(end ?? 0, Number(at) + Number(length)), null);
}

/** The length that the file tells of itself, 0 without one. */
export async function toldLength(path: string): Promise<number> {
  const { stdout } = await runFfprobe([
    '-v',
    'error',
    '-show_entries',
    'format=duration',
    '-of',
    'csv=p=0',
    ...fileInput(path),
  ]);
  return Number.parseFloat(stdout) || 0;
}

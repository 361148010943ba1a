import { fileInput } from '../../shared/render/file-input.ts';
import { KEEP_HOLES } from '../../shared/render/transport-stream.ts';
import { runFfmpeg, runFfprobe } from './ffmpeg.ts';

const CSV = ['-v', 'error', '-of', 'csv=p=0', '-show_entries'];
/** Later than any file goes on: what is read from there is its end. */
const FROM_END = ['-read_intervals', '999999%'];

/** What stands at a file's end, with its times in seconds on the file's own clock. */
async function packetsAtEnd(path: string) {
  const facts = 'packet=codec_type,pts_time,duration_time';
  const { stdout } = await runFfprobe([...CSV, facts, ...FROM_END, ...fileInput(path)]);
  const packets = stdout.matchAll(/^(video|audio),([\d.]+),([\d.]*)/gm);
  return [...packets].map(([, kind, at, length]) => ({ kind, start: Number(at), end: Number(at) + Number(length) }));
}

const latest = (times: readonly number[]) => (times.length > 0 ? Math.max(...times) : null);

/** Where the last picture or sound ends; null when that can't be told. */
export async function endOfMedia(path: string): Promise<number | null> {
  return latest((await packetsAtEnd(path)).map(({ end }) => end));
}

/** Where the last picture begins. */
export async function lastPicture(path: string): Promise<number | null> {
  const pictures = (await packetsAtEnd(path)).filter(({ kind }) => kind === 'video');
  return latest(pictures.map(({ start }) => start));
}

/** What a transport stream's times go up to, in seconds, before they begin again at 0. */
export const TIMES_END = 2 ** 33 / 90_000;

/** How long FFmpeg plays a recording, whatever its times say. It is read whole for that. */
export async function playedLength(path: string): Promise<number> {
  const copy = ['-c', 'copy', '-f', 'null', '-progress', 'pipe:1', '-'];
  const { stdout } = await runFfmpeg(['-nostdin', '-v', 'error', ...KEEP_HOLES, ...fileInput(path), ...copy]);
  const told = [...stdout.matchAll(/^out_time_us=(\d+)/gm)].at(-1);
  return Number(told?.[1] ?? 0) / 1e6;
}

/** When the first of a file's streams begins on the file's own clock, in seconds. */
export async function startOfMedia(path: string): Promise<number> {
  return Number.parseFloat((await runFfprobe([...CSV, 'format=start_time', ...fileInput(path)])).stdout) || 0;
}

/** The length that the file tells of itself, 0 without one. */
export async function toldLength(path: string): Promise<number> {
  return Number.parseFloat((await runFfprobe([...CSV, 'format=duration', ...fileInput(path)])).stdout) || 0;
}

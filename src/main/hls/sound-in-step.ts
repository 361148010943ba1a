import { runFfprobe } from '../tools/ffmpeg.ts';

/**
 * Encodes sound, with silence where some is missing. Decoders lay packets end to end: over a hole, and at a break where
 * they overlap, all that follows would leave its pictures.
 */
export const SOUND_IN_STEP = [
  ...['-c:a', 'aac', '-b:a', '192k', '-af', 'aresample=async=1:min_hard_comp=0.01:first_pts=0'],
  // Until the first sound comes, the pictures wait for it.
  ...['-max_muxing_queue_size', '1000000'],
];

/** In seconds; packets are shorter. */
const SHORTEST_HOLE = 0.1;
/** Ten minutes of times, a packet a line. */
const MOST_TIMES = 4 * 1024 * 1024;

/** How a stretch of a file's sound is taken over: as it is, unless its packets leave a hole. Null where there is none. */
export async function soundCoding(file: string, from: number, to: number): Promise<readonly string[] | null> {
  const { code, stdout, stderr } = await runFfprobe(
    [
      ...['-v', 'error', '-select_streams', 'a:0', '-read_intervals', `${Math.max(0, from)}%${to}`],
      ...['-show_entries', 'packet=pts_time', '-of', 'csv=p=0', file],
    ],
    { maxOutput: MOST_TIMES },
  );
  if (code !== 0) throw new Error(`a stream's sound can't be read: ${stderr}`);
  const times = stdout.split('\n').map(Number.parseFloat);
  const heard = times.filter((time) => time > from - SHORTEST_HOLE && time < to);
  if (heard.length === 0) return null;
  const isWhole = heard.every((time, index) => time - (heard[index - 1] ?? from) < SHORTEST_HOLE);
  return isWhole ? ['-c:a', 'copy'] : SOUND_IN_STEP;
}

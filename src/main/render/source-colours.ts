import type { Project } from '../../shared/project/document.ts';
import { runFfprobe } from '../tools/ffmpeg.ts';

/** Videos with fewer lines that do not tell their colours were made with the older ones. */
const HD_LINES = 720;

/** Whether a video stores red, green and blue as they are, by the name of its pixel format. */
export const isRgb = (pixels = '') => /rgb|bgr|gbr|pal8/.test(pixels);

const known = new Map<string, Promise<boolean>>();

/** The videos whose colours are coded by BT.601, as players see them too. */
export async function bt601Videos({ media, video, overlays }: Project): Promise<ReadonlySet<string>> {
  const used = new Set([...video, ...overlays].map(({ mediaId }) => mediaId));
  const paths = media.filter(({ id, kind }) => kind === 'video' && used.has(id)).map(({ path }) => path);
  const older = await Promise.all(paths.map(async (path) => ((await isBt601(path)) ? [path] : [])));
  return new Set(older.flat());
}

function isBt601(path: string): Promise<boolean> {
  const answer = known.get(path) ?? readColours(path);
  known.set(path, answer);
  answer.catch(() => known.delete(path));
  return answer;
}

async function readColours(path: string): Promise<boolean> {
  const facts = ['-select_streams', 'v:0', '-show_entries', 'stream=color_space,height,pix_fmt'];
  const { stdout } = await runFfprobe(['-v', 'error', ...facts, '-print_format', 'json', path]);
  const [stream] = JSON.parse(stdout || '{}').streams ?? [];
  const { color_space: space = 'unknown', height = HD_LINES, pix_fmt: pixels } = stream ?? {};
  // FFmpeg codes such pictures by BT.601 when it makes a video of them.
  if (isRgb(pixels)) return true;
  return space === 'unknown' ? height < HD_LINES : ['smpte170m', 'bt470bg'].includes(space);
}

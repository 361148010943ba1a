import type { Project } from '../../shared/project/document.ts';
import { fileInput } from '../../shared/render/file-input.ts';
import { toOutputColours } from '../../shared/render/source-colours.ts';
import { ffmpegMapsTones, runFfprobe } from '../tools/ffmpeg.ts';

const known = new Map<string, Promise<string | undefined>>();

/** The filters that bring the colours of an edit's videos to those of the output, by path. */
export async function outputColours({ media, video, overlays }: Project): Promise<ReadonlyMap<string, string>> {
  const used = new Set([...video, ...overlays].map(({ mediaId }) => mediaId));
  const paths = media.filter(({ id, kind }) => kind === 'video' && used.has(id)).map(({ path }) => path);
  const filters = new Map<string, string>();
  await Promise.all(
    paths.map(async (path) => {
      const filter = await filterFor(path);
      if (filter) filters.set(path, filter);
    }),
  );
  return filters;
}

function filterFor(path: string): Promise<string | undefined> {
  const answer = known.get(path) ?? findFilter(path);
  known.set(path, answer);
  answer.catch(() => known.delete(path));
  return answer;
}

async function findFilter(path: string): Promise<string | undefined> {
  const facts = 'stream=color_space,color_transfer,color_primaries,pix_fmt,height';
  const asked = ['-v', 'error', '-select_streams', 'v:0', '-show_entries', facts, '-print_format', 'json'];
  const { stdout } = await runFfprobe([...asked, ...fileInput(path)]);
  const [stream = {}] = JSON.parse(stdout || '{}').streams ?? [];
  return toOutputColours(stream, await ffmpegMapsTones());
}

import { copyFile } from 'node:fs/promises';
import { join } from 'node:path';
import { YTDLP_BASE_ARGS } from '../../../shared/links/look-ups/link-info.ts';
import { refusedBy } from '../../links/look-up-link.ts';
import { ffmpegForYtDlp, runYtDlp } from '../../tools/run-yt-dlp.ts';
import type { OpenVod } from '../open/open-vods.ts';
import type { CutOptions, Stretch } from './stretch.ts';

const PLAYS_EVERYWHERE = 'b[vcodec^=avc1]/bv*[vcodec^=avc1]+ba[acodec^=mp4a]/b/bv*+ba';

/** Leaves a clip to yt-dlp, which knows more ways into a site, and takes some seconds more. */
export async function cutWithYtDlp(
  { link, page }: OpenVod,
  { from, to }: Stretch,
  output: string,
  options: CutOptions,
) {
  const ffmpeg = ffmpegForYtDlp();
  const { code, stderr } = await runYtDlp(
    [
      ...YTDLP_BASE_ARGS,
      ...['-f', PLAYS_EVERYWHERE, '--merge-output-format', 'mp4', '--no-playlist', '--no-warnings'],
      ...['--download-sections', `*${from.toFixed(3)}-${to.toFixed(3)}`],
      ...(ffmpeg === null ? [] : ['--ffmpeg-location', ffmpeg]),
      ...['-o', 'clip.mp4', '--', page],
    ],
    { cwd: options.folder, signal: options.signal, youtube: link.platform === 'youtube' },
  );
  if (code !== 0) throw refusedBy(stderr);
  await copyFile(join(options.folder, 'clip.mp4'), output);
}

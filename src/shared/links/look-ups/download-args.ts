import { YTDLP_BASE_ARGS } from './link-info.ts';

/** What every system plays, and the Editor without a copy of its own; else whatever there is. */
const FORMATS = [
  ...['bv*[vcodec^=avc1]+ba[acodec^=mp4a]', 'b[vcodec^=avc1]'],
  ...['bv*[ext=mp4]+ba[ext=m4a]', 'b[ext=mp4]', 'bv*+ba', 'b'],
].join('/');

/** It tries ten times, by itself all within a second. */
const BETWEEN_TRIES = 'http:exp=1:20';

/**
 * Has yt-dlp bring a link into the folder where it runs, picture and sound apart where the site has them so. It looks for
 * FFmpeg there, and finds none: a "video" may be a list that names the user's own files, and FFmpeg would follow it.
 */
export const ytDlpDownloadArgs = (link: string): string[] => [
  ...YTDLP_BASE_ARGS,
  ...['-f', FORMATS, '--no-playlist', '--playlist-items', '1', '--no-warnings', '--newline'],
  ...['--retry-sleep', BETWEEN_TRIES, '--downloader', 'm3u8:native', '--ffmpeg-location', '.'],
  ...['--progress-template', 'download:[progress] %(progress._percent_str)s'],
  ...['-o', 'video.%(ext)s', '--', link],
];

import { YTDLP_BASE_ARGS } from './link-info.ts';

/** Has yt-dlp bring a link as one MP4 file. FFmpeg joins picture and sound; null leaves it to yt-dlp to find that. */
export const ytDlpDownloadArgs = (link: string, output: string, ffmpeg: string | null): string[] => [
  ...YTDLP_BASE_ARGS,
  ...['-f', 'bv*[ext=mp4]+ba[ext=m4a]/b[ext=mp4]/bv*+ba/b', '--merge-output-format', 'mp4'],
  ...['--no-playlist', '--no-warnings', '--newline'],
  ...['--progress-template', 'download:[progress] %(progress._percent_str)s'],
  ...(ffmpeg === null ? [] : ['--ffmpeg-location', ffmpeg]),
  ...['-o', output, '--', link],
];

import { z } from 'zod';
import { autoCaptionTrack, manualCaptionTrack, readTracks } from './caption-tracks.ts';

/** The user's own settings for yt-dlp are not ours. */
export const YTDLP_BASE_ARGS = ['--ignore-config'] as const;

/** Has yt-dlp print what is known of a link, as one line of JSON. It lists captions only for those who ask for them. */
export const ytDlpInfoArgs = (link: string): string[] => [
  ...YTDLP_BASE_ARGS,
  ...['--no-playlist', '--no-warnings', '--skip-download', '--write-subs', '--write-auto-subs', '--sub-langs', 'en.*'],
  ...['-O', '%(.{language,requested_subtitles})j', '--', link],
];

const InfoSchema = z.object({ language: z.string().nullable().catch(null), requested_subtitles: z.unknown() });

export interface LinkInfo {
  /** Where the English captions are that YouTube made by itself, and those that somebody wrote. */
  readonly captions: string | null;
  readonly subtitles: string | null;
}

/** Fails for what is no such line. */
export function readLinkInfo(output: string): LinkInfo {
  const { language, requested_subtitles } = InfoSchema.parse(JSON.parse(output));
  const tracks = readTracks(requested_subtitles);
  return { captions: autoCaptionTrack(language, tracks), subtitles: manualCaptionTrack(language, tracks) };
}

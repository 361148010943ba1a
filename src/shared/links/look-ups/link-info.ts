import { z } from 'zod';
import { fittingEntries } from '../../repair.ts';
import type { Site } from '../site-hosts.ts';
import { autoCaptionTrack, manualCaptionTrack, readTracks } from './caption-tracks.ts';
import { FormatSchema, type MediaFormat } from './media-format.ts';
import { type PictureSheets, pictureSheets, StoryboardSchema } from './storyboards.ts';

/** The user's own settings for yt-dlp are not ours. */
export const YTDLP_BASE_ARGS = ['--ignore-config'] as const;

const FACTS =
  'id,title,duration,is_live,language,uploader,uploader_id,channel,channel_id,chapters,heatmap,requested_subtitles';
const FORMATS =
  'format_id,url,protocol,ext,width,height,fps,tbr,vcodec,acodec,target_duration,language_preference,format_note,' +
  'fragments.0.fragment_count';
const PICTURES = 'format_note,width,height,rows,columns,fps,fragments.:300.url';

/**
 * Has yt-dlp print what is known of a link, as three lines of JSON. Only what is read is asked for: of a finished stream
 * on YouTube everything would be 33 MB. Captions are listed only for those who ask for them.
 */
export const ytDlpInfoArgs = (page: string, platform: Site | 'web'): string[] => [
  ...YTDLP_BASE_ARGS,
  ...['--no-playlist', '--no-warnings', '--skip-download'],
  ...(platform === 'youtube' ? ['--write-subs', '--write-auto-subs', '--sub-langs', 'en.*'] : []),
  ...['-O', `%(.{${FACTS}})j`, '-O', `%(formats.:.{${FORMATS}})j`, '-O', `%(formats.:5.{${PICTURES}})j`],
  ...['--', page],
];

const Text = z.string().min(1).nullable().catch(null);
const Seconds = z.number().min(0);
const InfoSchema = z.object({
  title: Text,
  duration: Seconds.nullable().catch(null),
  is_live: z.boolean().nullable().catch(null),
  language: Text,
  uploader: Text,
  uploader_id: Text,
  channel: Text,
  channel_id: Text,
  chapters: z.array(z.unknown()).catch([]),
  heatmap: z.array(z.unknown()).catch([]),
  requested_subtitles: z.unknown().optional(),
});

const PartSchema = z
  .object({ start_time: Seconds, end_time: Seconds })
  .refine(({ start_time, end_time }) => end_time > start_time);
const ChapterSchema = PartSchema.and(z.object({ title: z.string().min(1) })).transform(
  ({ start_time: start, end_time: end, title }) => ({ start, end, title }),
);
const HeatSchema = PartSchema.and(z.object({ value: z.number() })).transform(
  ({ start_time: start, end_time: end, value }) => ({ start, end, value: Math.min(1, Math.max(0, value)) }),
);

/** Where the English captions are that YouTube made by itself, and those that somebody wrote. */
export interface CaptionPages {
  readonly captions: string | null;
  readonly subtitles: string | null;
}

/** What a site says of a link. */
export interface LinkInfo extends CaptionPages {
  readonly title: string | null;
  /** Seconds. */
  readonly duration: number | null;
  /** It is being broadcast. */
  readonly isLive: boolean;
  readonly language: string | null;
  readonly uploader: string | null;
  readonly uploaderId: string | null;
  /** The channel's own name on its site, and the id that never changes. */
  readonly channel: string | null;
  readonly channelId: string | null;
  readonly formats: readonly MediaFormat[];
  readonly pictures: PictureSheets | null;
  readonly chapters: readonly z.infer<typeof ChapterSchema>[];
  /** How often each part was replayed, from 0 to 1. */
  readonly heat: readonly z.infer<typeof HeatSchema>[];
}

/** Reads what yt-dlp printed; fails when that is no such line. */
export function readLinkInfo(output: string): LinkInfo {
  const [facts = '', formats, pictures] = output.split('\n');
  const info = InfoSchema.parse(JSON.parse(facts));
  const tracks = readTracks(info.requested_subtitles);
  return {
    title: info.title,
    duration: info.duration,
    isLive: info.is_live === true,
    language: info.language,
    uploader: info.uploader,
    uploaderId: info.uploader_id,
    channel: info.channel,
    channelId: info.channel_id,
    formats: fittingEntries(listIn(formats), FormatSchema),
    pictures: pictureSheets(fittingEntries(listIn(pictures), StoryboardSchema)),
    chapters: fittingEntries(info.chapters, ChapterSchema),
    heat: fittingEntries(info.heatmap, HeatSchema),
    captions: autoCaptionTrack(info.language, tracks),
    subtitles: manualCaptionTrack(info.language, tracks),
  };
}

/** For a list that it doesn't have, yt-dlp prints something else. */
function listIn(line = ''): readonly unknown[] {
  const list: unknown = line.startsWith('[') ? JSON.parse(line) : [];
  return Array.isArray(list) ? list : [];
}

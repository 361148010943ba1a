import { z } from 'zod';
import type { CaptionPages } from '../../../shared/links/look-ups/link-info.ts';
import { isYoutubeVideoId, youtubeVideoId } from '../../../shared/links/youtube-video.ts';
import { type CaptionWord, CaptionWordSchema } from '../../../shared/project/caption.ts';
import type { Project } from '../../../shared/project/document.ts';
import type { MediaSource } from '../../../shared/project/media.ts';
import { readJsonFile, writeJsonFile } from '../../core/json-file.ts';
import { keepNewest } from '../../core/keep-newest.ts';
import { inUserData } from '../../core/user-data.ts';
import { fetchCaptionTrack, isRefused, lookUpCaptionTracks } from './fetch-tracks.ts';
import { type VideoCaptions, type YoutubeWords, youtubeCaptionWords, youtubeClips } from './project-words.ts';
import { autoCaptionWords, subtitleLines } from './track-words.ts';

const KeptSchema = z.object({
  version: z.literal(2),
  videoId: z.string(),
  words: z.array(CaptionWordSchema),
  lines: z.array(z.object({ start: z.number(), end: z.number(), words: z.array(z.string()) })),
});

const MOST_FILES = 50;

const fileOf = (videoId: string) => inUserData('youtube-captions', `${videoId}.json`);

/** What this run knows of each video. */
interface KnownVideo {
  /** Where its tracks are, once somebody has read its page. */
  tracks?: CaptionPages;
  page?: string;
  wasLookedUp: boolean;
  /** With one of the tracks missing: the next run may get both. */
  partial?: VideoCaptions;
  fetching?: Promise<VideoCaptions | null>;
}
const videos = new Map<string, KnownVideo>();

function knownVideo(videoId: string): KnownVideo {
  const known = videos.get(videoId) ?? { wasLookedUp: false };
  videos.set(videoId, known);
  return known;
}

/** Spares a lookup, after a link's page was read anyway. */
export function rememberCaptionPage(page: string, { captions, subtitles }: CaptionPages) {
  const videoId = youtubeVideoId(page);
  if (videoId) Object.assign(knownVideo(videoId), { page, tracks: { captions, subtitles } });
}

/** Has the captions of a new file's video ready when they are needed. */
export function prefetchYoutubeCaptions({ platform, url }: MediaSource) {
  const videoId = platform === 'youtube' ? youtubeVideoId(url) : null;
  if (videoId) void youtubeCaptions(videoId, url);
}

/** The captions that YouTube has for a video. It never fails, and everybody waits for the same answer. */
export async function youtubeCaptions(videoId: string, page: string | null): Promise<VideoCaptions | null> {
  if (!isYoutubeVideoId(videoId)) return null;
  const video = knownVideo(videoId);
  video.fetching ??= readOrFetch(videoId, video, page)
    .catch((error) => {
      console.warn("[captions] the video's own captions", error);
      return null;
    })
    .finally(() => {
      delete video.fetching;
    });
  return video.fetching;
}

async function readOrFetch(videoId: string, video: KnownVideo, page: string | null): Promise<VideoCaptions | null> {
  const { data } = KeptSchema.safeParse(await readJsonFile(fileOf(videoId)));
  if (data?.videoId === videoId) return { words: data.words, lines: data.lines };
  if (video.partial) return video.partial;
  if (isRefused()) return null;

  let [words, lines] = await fetchTracks(video.tracks, null, null);
  if (!words || !lines) {
    const tracks = await lookUpAgain(video, page);
    if (tracks) [words, lines] = await fetchTracks(tracks, words, lines);
  }
  const captions = { words: words ?? [], lines: lines ?? [] };
  if (captions.words.length + captions.lines.length === 0) return null;
  if (words && lines) await keep(videoId, captions);
  else video.partial = captions;
  return captions;
}

type Tracks = [words: CaptionWord[] | null, lines: VideoCaptions['lines'] | null];

/** Fetches what is not there yet. */
const fetchTracks = async (tracks: CaptionPages | undefined, ...[words, lines]: Tracks): Promise<Tracks> =>
  tracks
    ? [
        words ?? (await fetchCaptionTrack(tracks.captions, autoCaptionWords)),
        lines ?? (await fetchCaptionTrack(tracks.subtitles, subtitleLines)),
      ]
    : [words, lines];

/** Once in a run. */
async function lookUpAgain(video: KnownVideo, given: string | null): Promise<CaptionPages | null> {
  const page = given ?? video.page;
  if (video.wasLookedUp || !page || isRefused()) return null;
  video.wasLookedUp = true;
  const tracks = await lookUpCaptionTracks(page);
  if (tracks) Object.assign(video, { page, tracks });
  return tracks;
}

async function keep(videoId: string, { words, lines }: VideoCaptions) {
  try {
    await writeJsonFile(fileOf(videoId), { version: 2, videoId, words, lines });
    await keepNewest(inUserData('youtube-captions'), (name) => /^[\w-]{11}\.json$/.test(name), MOST_FILES);
  } catch (error) {
    console.warn("[captions] a video's own captions couldn't be kept", error);
  }
}

/** A project's words by its videos' own captions; "hear" when those need heard words to be timed by. */
export async function projectYoutubeWords(
  project: Project,
  heard: readonly CaptionWord[] | null,
): Promise<YoutubeWords | 'hear' | null> {
  const clips = youtubeClips(project);
  if (!clips) return null;
  const pages = new Map(clips.map(({ videoId, page }) => [videoId, page]));
  const found = new Map<string, VideoCaptions>();
  for (const [videoId, page] of pages) {
    const captions = await youtubeCaptions(videoId, page);
    if (!captions) return null;
    found.set(videoId, captions);
  }
  return youtubeCaptionWords(clips, (videoId) => found.get(videoId), heard);
}

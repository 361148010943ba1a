import type { YoutubeCaptionsModel } from '../../../shared/captions/captions-answer.ts';
import { youtubeVideoId } from '../../../shared/links/youtube-video.ts';
import type { CaptionWord } from '../../../shared/project/caption.ts';
import type { Clip } from '../../../shared/project/clip.ts';
import type { Project } from '../../../shared/project/document.ts';
import { sortedClips } from '../../../shared/project/queries.ts';
import { clipEnd, sourceAt, sourceEnd, timelineAt } from '../../../shared/project/time.ts';
import { isHeardVideo } from '../../../shared/render/sound-layers.ts';
import { timeCaptionLines } from './time-lines.ts';
import type { SubtitleLine } from './track-words.ts';

/** What YouTube has for a video, in seconds of it: words that it heard, and lines that somebody wrote. */
export interface VideoCaptions {
  readonly words: readonly CaptionWord[];
  readonly lines: readonly SubtitleLine[];
}

/** A clip that is heard, and where its footage stands in a video on YouTube. */
interface YoutubeClip {
  readonly clip: Clip;
  readonly videoId: string;
  readonly page: string;
  readonly at: number;
}

export interface YoutubeWords {
  readonly words: CaptionWord[];
  readonly model: YoutubeCaptionsModel;
}

/** The clips that are heard, when all of them come from YouTube; else nothing. */
export function youtubeClips(project: Project): YoutubeClip[] | null {
  const heard = sortedClips(project).flatMap((clip) => {
    const media = project.media.find(({ id }) => id === clip.mediaId);
    return isHeardVideo(media) && clip.volume > 0 ? [{ clip, source: media.source }] : [];
  });
  const clips = heard.flatMap(({ clip, source }) => {
    const videoId = source?.platform === 'youtube' ? youtubeVideoId(source.url) : null;
    if (!source || !videoId || source.at === null) return [];
    return [{ clip, videoId, page: source.url, at: source.at }];
  });
  return clips.length > 0 && clips.length === heard.length ? clips : null;
}

/**
 * A project's words by the captions of its videos; nothing where those don't cover it. "hear" asks for the words that a
 * speech model hears: lines alone don't tell when each word is said.
 */
export function youtubeCaptionWords(
  clips: readonly YoutubeClip[],
  captionsOf: (videoId: string) => VideoCaptions | undefined,
  heard: readonly CaptionWord[] | null,
): YoutubeWords | 'hear' | null {
  const parts = [];
  for (const part of clips) {
    const captions = captionsOf(part.videoId);
    const from = part.at + part.clip.in;
    const to = part.at + sourceEnd(part.clip);
    const near = captions?.lines.filter(({ start, end }) => end > from - 30 && start < to + 1) ?? [];
    const lines = near.some(({ start, end }) => end > from && start < to) ? near : [];
    if (!captions || (lines.length === 0 && captions.words.length === 0)) return null;
    parts.push({ ...part, from, to, lines, words: captions.words });
  }
  if (!heard && parts.some(({ lines, words }) => lines.length > 0 && words.length === 0)) return 'hear';

  const words = parts.flatMap(({ clip, at, from, to, lines, words: spoken }) => {
    const timed = spoken.length > 0 ? spoken : inVideoTime(heard ?? [], clip, at);
    const written = lines.length > 0 ? timeCaptionLines(lines, around(lines, timed)) : timed;
    return written
      .filter(({ start }) => start >= from && start < to)
      .map(({ text, start, end }) => ({
        text,
        start: timelineAt(clip, start - at),
        end: Math.min(timelineAt(clip, end - at), clipEnd(clip)),
      }));
  });
  return {
    words: words.toSorted((one, other) => one.start - other.start),
    model: parts.every(({ lines }) => lines.length > 0) ? 'youtube-subtitles' : 'youtube',
  };
}

function inVideoTime(heard: readonly CaptionWord[], clip: Clip, at: number): CaptionWord[] {
  const onClip = heard.filter(({ start }) => start >= clip.start && start < clipEnd(clip));
  const moved = (time: number) => at + sourceAt(clip, time);
  return onClip.map(({ text, start, end }) => ({ text, start: moved(start), end: moved(end) }));
}

function around(lines: readonly SubtitleLine[], words: readonly CaptionWord[]): CaptionWord[] {
  const from = Math.min(...lines.map(({ start }) => start)) - 5;
  const to = Math.max(...lines.map(({ end }) => end)) + 5;
  return words.filter(({ start }) => start >= from && start <= to);
}

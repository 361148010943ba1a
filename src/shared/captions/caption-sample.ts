import type { CaptionWord } from '../project/caption.ts';
import type { Project } from '../project/document.ts';
import type { MediaSource } from '../project/media.ts';
import { byStart } from '../project/order.ts';
import { projectLength, sortedClips } from '../project/queries.ts';
import { clipEnd } from '../project/time.ts';
import { joinWords, splitWords } from '../text-words.ts';
import { freeCaptions } from './held-captions.ts';

const MAX_SAMPLE_SECONDS = 180;
const LONGEST_TEXT = 500;

/** Captions that the user corrected, with what had been heard: better speech models can learn from it. */
interface CaptionSample {
  /** Where the sound is, from the project's beginning. */
  readonly source: Pick<MediaSource, 'platform' | 'url'> & { readonly at: number };
  readonly duration: number;
  /** Which one had heard the words. */
  readonly model: string;
  readonly heard: readonly CaptionWord[];
  readonly final: readonly CaptionWord[];
}

/** Nothing for a project without a correction, and for one whose sound nobody else has. */
export function captionSample(project: Project): CaptionSample | null {
  const { captionWords, captionsModel, captions, media } = freeCaptions(project);
  if (captionWords.length === 0 || captionsModel === null || captions.length === 0) return null;
  const final = captions.toSorted(byStart).map((caption) => ({ ...caption, end: clipEnd(caption) }));
  if (readingOf(captionWords) === readingOf(final)) return null;

  const clips = sortedClips(project);
  const sources = clips.map(({ mediaId }) => media.find(({ id }) => id === mediaId)?.source);
  const [first] = clips;
  const [source] = sources;
  const duration = projectLength(project);
  if (!first || !source || sources.includes(undefined) || duration <= 0 || duration > MAX_SAMPLE_SECONDS) return null;
  const { platform, url, at } = source;
  return {
    source: { platform, url, at: milliseconds((at ?? 0) + first.in - first.start) },
    duration: milliseconds(duration),
    model: captionsModel,
    heard: captionWords.map(sampleWord),
    final: final.map(sampleWord),
  };
}

/** Blanks beside words that need none may have gone where a caption ends. */
const readingOf = (words: readonly { readonly text: string }[]) =>
  joinWords(words.flatMap(({ text }) => splitWords(text)).map((word) => word.trim()));

const milliseconds = (seconds: number) => Math.round(Math.max(0, seconds) * 1000) / 1000;

const sampleWord = ({ text, start, end }: CaptionWord): CaptionWord => ({
  text: text.slice(0, LONGEST_TEXT),
  start: milliseconds(start),
  end: milliseconds(end),
});

import { clamp } from '../../../shared/clamp.ts';
import type { CaptionWord } from '../../../shared/project/caption.ts';
import { type AlignmentWord, alignmentKey, alignmentWord, alignWords } from './align-words.ts';
import { capped, type SubtitleLine } from './track-words.ts';

/** How far subtitles may be off, and how far around a line its words are looked for, in seconds. */
const MOST_SHIFT = 3;
const MARGIN = 2;
const SETTLED_MARGIN = 1;
/** Of a character of a word that was not found. */
const CHARACTER_SECONDS = 0.04;

interface WrittenWord {
  readonly text: string;
  readonly line: SubtitleLine;
  /** By how much the line is late. */
  readonly shift: number;
  readonly time: { readonly start: number; readonly end: number } | undefined;
}

/** Characters, each word with one more for the space after it. */
const sizeOf = (words: readonly string[]) => words.reduce((sum, word) => sum + word.length + 1, 0);

const byStart = (one: { start: number }, other: { start: number }) => one.start - other.start;

/** Times each word of subtitles, which are only timed by the line, by words that were heard. */
export function timeCaptionLines(lines: readonly SubtitleLine[], heard: readonly CaptionWord[]): CaptionWord[] {
  const words = heard.map(alignmentWord).filter(({ key, hidden }) => key !== '' || hidden);
  return capped(withTimes(findWords(lines, words.toSorted(byStart))));
}

function findWords(lines: readonly SubtitleLine[], heard: readonly AlignmentWord[]): WrittenWord[] {
  let shift = 0;
  let isSettled = false;
  let next = 0;
  return lines
    .filter(({ words }) => words.length > 0)
    .toSorted(byStart)
    .flatMap((line) => {
      const margin = isSettled ? SETTLED_MARGIN : MARGIN;
      let from = next;
      while ((heard[from]?.start ?? Infinity) < line.start + shift - margin) from++;
      let to = from;
      while ((heard[to]?.start ?? Infinity) <= line.end + shift + margin) to++;

      const size = sizeOf(line.words);
      const expected = line.words.map(
        (_, place) => line.start + ((line.end - line.start) * sizeOf(line.words.slice(0, place))) / size,
      );
      const shifted = expected.map((time) => time + shift);
      const { timed, used } = alignWords(line.words.map(alignmentKey), shifted, heard.slice(from, to));
      if (used >= 0) next = from + used + 1;

      const offsets = timed.flatMap((time, place) => (time ? [time.start - (expected[place] ?? 0)] : []));
      const median = offsets.toSorted((one, other) => one - other)[Math.floor(offsets.length / 2)];
      if (median !== undefined) {
        shift = clamp(offsets.length > 1 ? median : (shift + median) / 2, -MOST_SHIFT, MOST_SHIFT);
        isSettled ||= offsets.length > 1;
      }
      return line.words.map((text, place) => ({ text, line, shift, time: timed[place] }));
    });
}

/** Words that were not found share the room between those that were. */
function withTimes(written: readonly WrittenWord[]): CaptionWord[] {
  const nextFound = nextStarts(written);
  const words: CaptionWord[] = [];
  for (let place = 0; place < written.length; ) {
    const word = written[place] as WrittenWord;
    if (word.time) {
      words.push({ text: word.text, ...word.time });
      place++;
      continue;
    }
    const { line } = word;
    let end = place;
    while (written[end]?.line === line && !written[end]?.time) end++;
    const texts = written.slice(place, end).map(({ text }) => text);
    const span = roomFor(word, sizeOf(texts), {
      after: written[place - 1]?.line === line,
      before: written[end]?.line === line,
      lastEnd: words.at(-1)?.end ?? -Infinity,
      nextStart: nextFound[place] ?? Infinity,
    });
    words.push(...share(texts, span.start, span.end));
    place = end;
  }
  return words;
}

/** For each word, when the next one begins that was found. */
function nextStarts(written: readonly WrittenWord[]): number[] {
  const starts: number[] = [];
  let next = Infinity;
  for (let place = written.length - 1; place >= 0; place--) {
    next = written[place]?.time?.start ?? next;
    starts[place] = next;
  }
  return starts;
}

interface Neighbours {
  /** Whether a word of the same line was found right before, or right after. */
  readonly after: boolean;
  readonly before: boolean;
  readonly lastEnd: number;
  readonly nextStart: number;
}

function roomFor({ line, shift }: WrittenWord, size: number, { after, before, lastEnd, nextStart }: Neighbours) {
  const lineStart = line.start + shift;
  const lineEnd = line.end + shift;
  const seconds = size * CHARACTER_SECONDS;
  let [start, end] = [lastEnd, nextStart];
  if (before && !after) start = Math.max(lastEnd, lineStart - 1, nextStart - seconds);
  if (after && !before) end = Math.min(nextStart, lineEnd + 1, lastEnd + seconds);
  if (!after && !before) [start, end] = [Math.max(lastEnd, lineStart), Math.min(nextStart, lineEnd)];
  if (!Number.isFinite(start)) start = lineStart;
  return { start, end: Number.isFinite(end) ? Math.max(start, end) : start };
}

function share(texts: readonly string[], start: number, end: number): CaptionWord[] {
  const at = (count: number) => start + ((end - start) * sizeOf(texts.slice(0, count))) / sizeOf(texts);
  return texts.map((text, place) => ({ text, start: at(place), end: at(place + 1) }));
}

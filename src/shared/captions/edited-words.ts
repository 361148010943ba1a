import { diffArrays } from 'diff';
import type { Caption, CaptionWord } from '../project/caption.ts';
import { EPS } from '../project/time.ts';
import { joinWords, splitWords } from '../text-words.ts';

/** Texts that differ in more places than this are no version of each other. */
const MOST_EDITS = 2000;

/** The least time that a word without one of its own is given, in seconds. */
const MIN_WORD = 0.05;

/** The words of captions as they now read, timed by where they are heard. */
export function wordsOfCaptions(
  captions: readonly Caption[],
  heard: readonly CaptionWord[],
  offset: number,
): CaptionWord[] {
  const read = captions.map((caption) => {
    const isUnder = isHeardUnder(caption, offset);
    const near = heard.filter(({ start }) => isUnder(start));
    const tokens = readWords(
      caption.text,
      near.map(({ text }) => text),
    );
    return { caption, tokens, pairs: pairWords(near, tokens) };
  });
  // A caption that holds none of the words heard under it was moved: its own are somewhere else.
  const moved = read.filter(({ pairs }) => pairs.every((pair) => !pair));
  const far = pairWords(
    heard,
    moved.flatMap(({ tokens }) => tokens),
  );
  for (const caption of moved) caption.pairs = far.splice(0, caption.tokens.length);
  return read.flatMap(({ caption, tokens, pairs }) => timeCaption(caption, tokens, pairs, offset));
}

/**
 * The words of a text. One that still reads as heard has those that were heard: where words begin in Lao or Khmer, not
 * every computer says alike. At the end of a line there may have been a blank.
 */
function readWords(text: string, heard: readonly string[]): readonly string[] {
  const asHeard = joinWords(heard);
  return ['', ' '].some((blank) => text.replaceAll('\n', blank) === asHeard) ? heard : splitWords(text);
}

/** For each word of an edited text, the heard word that it still is. */
export function pairWords(heard: readonly CaptionWord[], tokens: readonly string[]): (CaptionWord | undefined)[] {
  const changes = diffArrays(
    heard.map(({ text }) => letters(text)),
    tokens.map(letters),
    { comparator: (one, other) => one === other && one !== '', maxEditLength: MOST_EDITS },
  );
  const pairs: (CaptionWord | undefined)[] = [];
  let position = 0;
  for (const { added, removed, count } of changes ?? []) {
    if (!added && !removed) pairs.push(...heard.slice(position, position + count));
    else if (added) pairs.push(...Array<undefined>(count));
    if (!added) position += count;
  }
  return tokens.map((_, index) => pairs[index]);
}

/** What two spellings of a word share: neither case, accents nor punctuation count. */
function letters(text: string): string {
  return text
    .normalize('NFKD')
    .replace(/[\u0300-\u036f]|[^\p{L}\p{M}\p{N}]/gu, '')
    .toLowerCase();
}

/** Times each word of a caption by the heard word it is paired with, and spreads the others between those. */
function timeCaption(
  caption: Pick<Caption, 'start' | 'duration'>,
  tokens: readonly string[],
  pairs: readonly (CaptionWord | undefined)[],
  offset: number,
): CaptionWord[] {
  const from = caption.start - offset;
  const to = from + caption.duration;
  const times = spread(tokens, heardTimes(caption, tokens, pairs, offset), from, to);
  return tokens.map((text, index) => ({ text, ...(times[index] ?? { start: from, end: to }) }));
}

interface Time {
  start: number;
  end: number;
}
type Times = (Time | undefined)[];

/** Whether a word heard at a time is shown under the caption. Earlier builds showed at 0 what would show before. */
function isHeardUnder(caption: Pick<Caption, 'start' | 'duration'>, offset: number): (start: number) => boolean {
  const from = caption.start - offset - EPS;
  const first = Math.abs(caption.start) <= EPS ? -offset : Number.NEGATIVE_INFINITY;
  return (start) => Math.max(first, start) >= from && Math.max(first, start) < from + caption.duration;
}

function heardTimes(
  caption: Pick<Caption, 'start' | 'duration'>,
  tokens: readonly string[],
  pairs: readonly (CaptionWord | undefined)[],
  offset: number,
): Times {
  const isUnder = isHeardUnder(caption, offset);
  const first = pairs.findIndex(Boolean);
  const firstPair = pairs[first];
  if (!firstPair) return tokens.map(() => undefined);
  if (pairs.some((pair) => pair && isUnder(pair.start))) {
    return pairs.map((pair) => (pair && isUnder(pair.start) ? { start: pair.start, end: pair.end } : undefined));
  }
  // The caption was moved away from its words: they keep their rhythm.
  const from = caption.start - offset;
  const to = from + caption.duration;
  const shift = from + caption.duration * share(tokens.slice(0, first), tokens) - firstPair.start;
  return pairs.map((pair) =>
    pair && isUnder(pair.start + shift)
      ? { start: pair.start + shift, end: Math.min(to, pair.end + shift) }
      : undefined,
  );
}

/** Gives the words without a time the room between their neighbours, who make way where that is too little. */
function spread(tokens: readonly string[], heard: Times, from: number, to: number): Times {
  const times = [...heard];
  for (let start = 0; start < times.length; start++) {
    if (times[start]) continue;
    let first = start;
    let end = nextTimed(times, start);
    const room = () => ({ lo: times[first - 1]?.end ?? from, hi: times[end]?.start ?? to });
    const isTight = () => room().hi - room().lo < MIN_WORD * (end - first);
    for (let toLeft = true; isTight() && (first > 0 || end < times.length); toLeft = !toLeft) {
      if (first > 0 && (toLeft || end === times.length)) first--;
      else end = nextTimed(times, end + 1);
    }
    const { lo, hi } = room();
    const run = tokens.slice(first, end);
    for (let index = 0; index < run.length; index++) {
      times[first + index] = {
        start: lo + (hi - lo) * share(run.slice(0, index), run),
        end: lo + (hi - lo) * share(run.slice(0, index + 1), run),
      };
    }
    start = end;
  }
  return times;
}

function nextTimed(times: Times, from: number): number {
  const next = times.findIndex((time, index) => index >= from && time);
  return next < 0 ? times.length : next;
}

/** The part of a text's length that some of its words take, spaces counted. */
function share(part: readonly string[], whole: readonly string[]): number {
  const size = (tokens: readonly string[]) => tokens.reduce((sum, token) => sum + token.length + 1, 0);
  return part.length === 0 ? 0 : size(part) / size(whole);
}

import type { CaptionWord } from '../../../shared/project/caption.ts';

/** Less of a word than this, in seconds, is not worth a caption. */
const LEAST = 0.1;

/** Takes off what was heard before the project begins. */
export const afterLeadIn = (words: readonly CaptionWord[], leadIn: number): CaptionWord[] =>
  words
    .filter(({ end }) => end >= leadIn + LEAST)
    .map(({ text, start, end }) => ({ text, start: Math.max(0, start - leadIn), end: end - leadIn }));

export const cutAtEnd = (words: readonly CaptionWord[], length: number): CaptionWord[] =>
  words.filter(({ start }) => start <= length - LEAST).map((word) => ({ ...word, end: Math.min(word.end, length) }));

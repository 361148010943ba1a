import { clamp } from '../clamp.ts';
import type { Caption, CaptionWord } from '../project/caption.ts';
import type { Stretch } from '../project/stretches.ts';
import { EPS } from '../project/time.ts';
import { wordsOfCaptions } from './edited-words.ts';

/** Where a caption's words are heard. */
export function heardUnder({ start, duration }: Pick<Caption, 'start' | 'duration'>, offset: number): Stretch {
  const from = Math.max(0, start - offset);
  return { from, to: from + duration };
}

/** The words of one caption. One that was shortened or moved can show less of a word than is heard of it. */
export function wordsRead(caption: Caption, heard: readonly CaptionWord[], offset: number): CaptionWord[] {
  const { from, to } = heardUnder(caption, offset);
  return wordsOfCaptions([caption], heard, offset).map((word) => ({
    ...word,
    start: clamp(word.start, from, to),
    end: clamp(word.end, from, to),
  }));
}

/** A word goes with its middle. */
export function isReadWithin({ start, end }: CaptionWord, { from, to }: Stretch): boolean {
  const middle = (start + end) / 2;
  return middle >= from - EPS && middle < to - EPS;
}

/** The words that are said where known ones say nothing. Both may last for hours, so each is held against those near it. */
export function unsaid(known: readonly CaptionWord[], words: readonly CaptionWord[]): CaptionWord[] {
  if (words.length === 0) return [];
  const bySecond = new Map<number, CaptionWord[]>();
  for (const word of known) {
    for (let second = Math.floor(word.start - EPS); second < word.end; second++) {
      const near = bySecond.get(second);
      if (near) near.push(word);
      else bySecond.set(second, [word]);
    }
  }
  return words.filter((word) => {
    const near = bySecond.get(Math.floor((word.start + word.end) / 2)) ?? [];
    return !near.some(({ start, end }) => isReadWithin(word, { from: start, to: end }));
  });
}

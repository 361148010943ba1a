import type { HeardWord } from './heard-words.ts';
import { firstEndingAfter, type SoundSpan } from './spans.ts';

/** What the speech detector and the model may differ by, in seconds. */
const MARGIN = 0.3;

/**
 * Drops the words that were heard where nobody speaks. A detector that misses most of what was heard, made-up words
 * included, is not believed, except about lines of thanks.
 */
export function spokenWords(
  words: readonly HeardWord[],
  madeUp: readonly HeardWord[],
  speech: readonly SoundSpan[],
): HeardWord[] {
  const isSpeech = ({ start, end }: SoundSpan) => {
    const near = speech[firstEndingAfter(speech, start - MARGIN)];
    return near !== undefined && near.start < end + MARGIN;
  };
  const isSpoken = (word: HeardWord) => isSpeech(word) || !word.line || isSpeech(word.line);
  const spoken = new Set([...words, ...madeUp].filter(isSpoken));
  const isTrusted = speech.length > 0 && spoken.size * 2 >= words.length + madeUp.length;
  const thanked = new Set(words.filter((word) => word.thanks && spoken.has(word)).map(({ segment }) => segment));
  return words.filter((word) => (!word.thanks || thanked.has(word.segment)) && (!isTrusted || spoken.has(word)));
}

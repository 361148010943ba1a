/** Letters and signs of the languages that put no blanks between their words: from Japanese to Khmer. */
const UNSPACED = String.raw`[\p{Script=Han}\p{Script=Thai}\p{Script=Lao}\p{Script=Khmer}\p{Script=Myanmar}\u3000-\u30ff\uff00-\uffef]`;
const HAS_UNSPACED = new RegExp(UNSPACED, 'u');
const ENDS_UNSPACED = new RegExp(`${UNSPACED}$`, 'u');
const BEGINS_UNSPACED = new RegExp(`^${UNSPACED}`, 'u');

const OPENS = /[\p{Ps}\p{Pi}]$/u;
/** Signs that belong to the letter before them. */
const LENGTHENS = /^[ーっゃゅょぁぃぅぇぉッャュョァィゥェォ々]/;

const segmenter = new Intl.Segmenter('ja', { granularity: 'word' });

interface TextWord {
  text: string;
  /** Its offset. */
  from: number;
}

export const hasUnspacedWords = (text: string) => HAS_UNSPACED.test(text);

/** Whether two words stand together without a blank. */
export const standTogether = (one: string, next: string) => ENDS_UNSPACED.test(one) || BEGINS_UNSPACED.test(next);

/** The words of a text, each with the signs around it: every one may stand on a line of its own. */
export const wordsOf = (text: string): TextWord[] =>
  Array.from(text.matchAll(/\S+/g)).flatMap(({ 0: word, index }) => {
    if (!hasUnspacedWords(word)) return [{ text: word, from: index }];
    const words: TextWord[] = [];
    for (const { segment, index: place, isWordLike } of segmenter.segment(word)) {
      const last = words.at(-1);
      // No word begins with a closing mark, or ends with an opening one.
      const begins = OPENS.test(segment) || (isWordLike && !LENGTHENS.test(segment));
      if (last && (OPENS.test(last.text) || !begins || !standTogether(last.text, segment))) last.text += segment;
      else words.push({ text: segment, from: index + place });
    }
    return words;
  });

/** Takes a text apart. A blank beside a word that needs none stays with the word after it. */
export function splitWords(text: string): string[] {
  const words = wordsOf(text);
  return words.map((word, place) => {
    const before = words[place - 1];
    if (!before || !standTogether(before.text, word.text)) return word.text;
    const blank = text.slice(before.from + before.text.length, word.from);
    return blank.includes('\n') ? word.text : blank + word.text;
  });
}

/** Makes a text of words, with blanks where their language has them. */
export const joinWords = (words: readonly string[]) =>
  words
    .map((word, place) => {
      const before = words[place - 1];
      return before === undefined || /^\s/.test(word) || standTogether(before, word) ? word : ` ${word}`;
    })
    .join('')
    .trim();

/** A text put together anew from its parts: once all the words of the old one are there, it is the old one again. */
export function asBefore(text: string, old: string): string {
  const wordsIn = (given: string) => splitWords(given).map((word) => word.trim());
  return wordsIn(text).sort().join(' ') === wordsIn(old).sort().join(' ') ? old : text;
}

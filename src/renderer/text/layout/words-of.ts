export interface Word {
  text: string;
  /** Its offset. */
  from: number;
}

/** Scripts that put no blanks between their words. */
const UNSPACED =
  /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Thai}\p{Script=Lao}\p{Script=Khmer}\p{Script=Myanmar}]/u;
const OPENS = /[\p{Ps}\p{Pi}]$/u;
/** Signs that belong to the letter before them. */
const LENGTHENS = /^[ーっゃゅょぁぃぅぇぉッャュョァィゥェォ々]/;

const segmenter = new Intl.Segmenter('ja', { granularity: 'word' });

/** What may stand on a line of its own. */
export const wordsOf = (text: string): Word[] =>
  Array.from(text.matchAll(/\S+/g)).flatMap(({ 0: word, index }) => {
    if (!UNSPACED.test(word)) return [{ text: word, from: index }];
    const words: Word[] = [];
    for (const { segment, index: place, isWordLike } of segmenter.segment(word)) {
      const last = words.at(-1);
      // No line begins with a closing mark, or ends with an opening one.
      const begins = OPENS.test(segment) || (isWordLike && !LENGTHENS.test(segment));
      if (last && (OPENS.test(last.text) || !begins)) last.text += segment;
      else words.push({ text: segment, from: index + place });
    }
    return words;
  });

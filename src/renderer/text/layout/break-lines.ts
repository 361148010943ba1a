import { wordsOf } from '../../../shared/text-words.ts';
import { graphemeStarts } from './graphemes.ts';

/** How wide a piece of a text is drawn. */
type WidthOf = (slice: string) => number;

/** One drawn line, in offsets into its text. */
export interface LineSpan {
  start: number;
  /** After the last word; blanks behind it are not drawn. */
  end: number;
  /** Where the next line begins, or the end of the paragraph. */
  stop: number;
  /** The line ends its paragraph. */
  hard: boolean;
}

/** Breaks texts between words, and inside of a word that takes more than a line. */
export function breakLines(text: string, room: number, widthOf: WidthOf): LineSpan[] {
  let offset = 0;
  return text.split('\n').flatMap((paragraph) => {
    const first = offset;
    offset += paragraph.length + 1;
    return breakParagraph(paragraph, room, widthOf).map(({ start, end, stop, hard }) => ({
      start: first + start,
      end: first + end,
      stop: first + stop,
      hard,
    }));
  });
}

function breakParagraph(text: string, room: number, widthOf: WidthOf): LineSpan[] {
  const lines: LineSpan[] = [];
  let start = 0;
  /** The end of the last word on the open line; none has been placed while it is null. */
  let end: number | null = null;
  const isTooWide = (to: number) => widthOf(text.slice(start, to)) > room;
  const closeLine = (at: number, next: number) => {
    lines.push({ start, end: at, stop: next, hard: false });
    start = next;
    end = null;
  };

  for (const { text: word, from } of wordsOf(text)) {
    const wordEnd = from + word.length;
    if (end !== null && isTooWide(wordEnd)) closeLine(end, from);
    if (end === null && isTooWide(wordEnd)) {
      // The first letter of a line stands there however wide it is.
      let placed: number | null = null;
      for (const letterEnd of [...graphemeStarts(word).slice(1), word.length]) {
        if (placed !== null && isTooWide(from + letterEnd)) closeLine(placed, placed);
        placed = from + letterEnd;
      }
    }
    end = wordEnd;
  }
  return [...lines, { start, end: end ?? start, stop: text.length, hard: true }];
}

/** Breaks captions between words only, whose blanks count as one each. */
export function wrapLines(text: string, room: number, widthOf: WidthOf): string[] {
  return text.split('\n').flatMap((paragraph) => {
    const lines = [''];
    let end = 0;
    for (const { text: word, from } of wordsOf(paragraph)) {
      const line = lines.at(-1);
      const joined = line && from > end ? `${line} ${word}` : `${line}${word}`;
      end = from + word.length;
      if (line && widthOf(joined) > room) lines.push(word);
      else lines[lines.length - 1] = joined;
    }
    return lines;
  });
}

import bidiFactory from 'bidi-js';
import { splitEmoji, type TextRun } from '../emoji/split-emoji.ts';

const bidi = bidiFactory();

/** Without any of these, everything is read from left to right. */
const RIGHT_TO_LEFT = /[\u0590-\u08FF\u200F\u202B\u202E\u2067\uFB1D-\uFDFF\uFE70-\uFEFC]/;

/** Emoji take the direction of what is around them. */
const withoutEmoji = (text: string) =>
  splitEmoji(text)
    .map((run) => (run.kind === 'emoji' ? '\uFFFC'.repeat(run.text.length) : run.text))
    .join('');

/** Whether the paragraph at an offset is read from right to left, which its first letter decides. */
export function readsFromRight(text: string, offset: number): boolean {
  if (!RIGHT_TO_LEFT.test(text)) return false;
  return bidi.getEmbeddingLevels(withoutEmoji(text)).paragraphs.find(({ end }) => offset <= end)?.level === 1;
}

/** A part of a line that is read in one direction, or a single emoji; `from` and `to` are offsets into the line. */
interface LinePiece {
  run: TextRun;
  from: number;
  to: number;
  fromRight: boolean;
}

/** The pieces of a line as they stand from left to right. */
export function piecesOf(line: string, fromRight: boolean): LinePiece[] {
  let offset = 0;
  const runs = splitEmoji(line).map((run) => {
    const from = offset;
    offset += run.text.length;
    return { run, from, to: offset, fromRight: false };
  });
  if (!fromRight && !RIGHT_TO_LEFT.test(line)) return runs;

  const plain = withoutEmoji(line);
  const order = bidi.getEmbeddingLevels(plain, fromRight ? 'rtl' : 'ltr');
  const places = bidi.getReorderedIndices(plain, order);
  const pieces = runs.flatMap((whole) => {
    const { run, from, to } = whole;
    if (run.kind === 'emoji') return [whole];
    const starts = Array.from({ length: to - from }, (_, place) => from + place).filter(
      (at) => at === from || order.levels[at] !== order.levels[at - 1],
    );
    return starts.map((start, index): LinePiece => {
      const end = starts[index + 1] ?? to;
      const text = line.slice(start, end);
      return { run: { kind: 'text', text }, from: start, to: end, fromRight: (order.levels[start] ?? 0) % 2 === 1 };
    });
  });
  return pieces.sort((one, other) => places.indexOf(one.from) - places.indexOf(other.from));
}

import type { TextItem } from '../../../shared/project/text-item.ts';
import type { LineSpan } from './break-lines.ts';
import { graphemeStarts } from './graphemes.ts';
import { lineWidth, measuringPen, referenceLayout, setFont } from './measure-text.ts';
import { piecesOf } from './reading-order.ts';
import { shownText, type TextLayout } from './text-layout.ts';

/**
 * Texts are drawn on a canvas, so the page has no caret for them: this is where carets and selections stand on the
 * drawn lines, in percent of the text's box.
 */

export interface CaretLine extends LineSpan {
  /** The caret's place for each offset from `start` to `stop`; none inside of a letter or an emoji. */
  xs: (number | undefined)[];
  /** What is selected is shown piece by piece: it may be read in two directions. */
  pieces: CaretPiece[];
  fromRight: boolean;
  top: number;
  height: number;
}

interface CaretPiece {
  from: number;
  to: number;
  /** Where the piece ends, which is not always where the next one begins. */
  endX: number;
}

export interface CaretPosition {
  offset: number;
  /** Inside of a broken word: at the end of the line before the break, not at the start of the next. */
  upstream: boolean;
}

interface TextCarets {
  lines: CaretLine[];
  /** The letters' size in percent of the box's height. */
  fontPercent: number;
}

export function textCarets(item: TextItem): TextCarets {
  const layout = referenceLayout(item);
  const pen = measuringPen();
  setFont(pen, item, layout.fontPx);
  const widthOf = (slice: string) => lineWidth(pen, shownText(slice, item.caps), layout.fontPx);
  const lines = caretLines(item.text, layout, widthOf).map((line) => ({
    ...line,
    xs: line.xs.map((x) => x && (x / layout.width) * 100),
    pieces: line.pieces.map((piece) => ({ ...piece, endX: (piece.endX / layout.width) * 100 })),
    top: (line.top / layout.height) * 100,
    height: (line.height / layout.height) * 100,
  }));
  return { lines, fontPercent: (layout.fontPx / layout.height) * 100 };
}

/** The same in pixels. */
export function caretLines(text: string, layout: TextLayout, widthOf: (slice: string) => number): CaretLine[] {
  const stops = new Set([...graphemeStarts(text), text.length]);
  return layout.spans.map((span, index) => {
    const { start, end, stop } = span;
    const { left, right, fromRight } = layout.lines[index] ?? { left: 0, right: 0, fromRight: false };
    let edge = left;
    const words = piecesOf(text.slice(start, end), fromRight).map((piece) => {
      const [from, to] = [start + piece.from, start + piece.to];
      const width = widthOf(text.slice(from, to));
      edge += width;
      return piece.fromRight ? { from, to, x: edge, way: -1 } : { from, to, x: edge - width, way: 1 };
    });
    // Blanks at the end of a line are not drawn; carets in them hang out behind it.
    const blanks = { from: end, to: stop, x: fromRight ? left : right, way: fromRight ? -1 : 1 };
    const [least, most] = [Math.min(0, left), Math.max(layout.width, right)];
    const placeIn = ({ from, x, way }: typeof blanks, offset: number) =>
      Math.max(least, Math.min(most, x + way * widthOf(text.slice(from, offset))));

    const xs = Array.from({ length: stop - start + 1 }, (_, place) => {
      const offset = start + place;
      if (!stops.has(offset)) return undefined;
      if (offset > end) return placeIn(blanks, offset);
      // Behind the last word, the caret stands beside the letter that was typed last.
      const last = words.find(({ to }) => to === end) ?? blanks;
      return placeIn(words.find(({ from, to }) => from <= offset && offset < to) ?? last, offset);
    });
    return {
      ...span,
      xs,
      pieces: [...words, blanks].map((piece) => ({ from: piece.from, to: piece.to, endX: placeIn(piece, piece.to) })),
      fromRight,
      top: layout.paddingY + index * layout.lineHeight,
      height: layout.lineHeight,
    };
  });
}

const breaksWord = ({ hard, stop, end }: LineSpan) => !hard && stop === end;

/** The last place of a line. Between words, the next word's start belongs to the next line. */
export function lineEnd(line: LineSpan): CaretPosition {
  const upstream = breaksWord(line);
  return { offset: line.hard || upstream ? line.stop : line.stop - 1, upstream };
}

/** Which line holds a caret. */
export function lineOf(lines: readonly LineSpan[], { offset, upstream }: CaretPosition): number {
  const before = upstream ? lines.findIndex((line) => breaksWord(line) && line.stop === offset) : -1;
  if (before >= 0) return before;
  const holding = lines.findIndex(
    ({ start, stop, hard }) => start <= offset && (offset < stop || (hard && offset === stop)),
  );
  if (holding >= 0) return holding;
  return offset <= 0 ? 0 : lines.length - 1;
}

export function caretX({ xs, start, stop }: CaretLine, offset: number): number {
  const held = Math.max(start, Math.min(offset, stop));
  return xs.slice(0, held - start + 1).findLast((x) => x !== undefined) ?? xs[0] ?? 0;
}

/** The place on a line that is nearest to an x; of two as near, the earlier one. */
function offsetNear(line: CaretLine, x: number): CaretPosition {
  const last = lineEnd(line);
  let nearest = { offset: line.start, distance: Infinity };
  for (const [place, caret] of line.xs.slice(0, last.offset - line.start + 1).entries()) {
    const distance = caret === undefined ? Infinity : Math.abs(caret - x);
    if (distance < nearest.distance) nearest = { offset: line.start + place, distance };
  }
  return { offset: nearest.offset, upstream: last.upstream && nearest.offset === line.stop };
}

export function offsetAt(lines: readonly CaretLine[], x: number, y: number): CaretPosition {
  const line = lines.find(({ top, height }) => top + height > y) ?? lines.at(-1);
  return line ? offsetNear(line, x) : { offset: 0, upstream: false };
}

/** One line up or down, as near to the goal as that line allows; past the first and the last line, to their ends. */
export function offsetAbove(
  lines: readonly CaretLine[],
  from: CaretPosition,
  direction: -1 | 1,
  goalX: number,
): CaretPosition {
  const index = lineOf(lines, from) + direction;
  const line = lines[index];
  if (line) return offsetNear(line, goalX);
  const last = lines.at(-1);
  return index < 0 || !last ? { offset: 0, upstream: false } : lineEnd(last);
}

interface SelectionRect {
  x: number;
  y: number;
  w: number;
  h: number;
}

/** A selected line break shows as a piece behind its line. */
export function selectionRects(
  lines: readonly CaretLine[],
  from: number,
  to: number,
  breakWidth: number,
): SelectionRect[] {
  if (to <= from) return [];
  return lines.flatMap((line) => {
    const [first, last] = [Math.max(from, line.start), Math.min(to, line.stop)];
    const takesBreak = line.hard && to > line.stop && from <= line.stop;
    if (last < first || (last === first && !takesBreak)) return [];
    const marked = line.pieces.flatMap(({ from: start, to: end, endX }) => {
      const [a, b] = [Math.max(first, start), Math.min(last, end)];
      return a < b ? [[caretX(line, a), b === end ? endX : caretX(line, b)]] : [];
    });
    const lineEndX = caretX(line, line.stop);
    if (takesBreak) marked.push([lineEndX, lineEndX + (line.fromRight ? -breakWidth : breakWidth)]);
    return joined(marked).map(([x, right]) => ({ x, y: line.top, w: right - x, h: line.height }));
  });
}

/** Pieces that touch become one, so that no seam shows between them. */
function joined(pieces: readonly (readonly number[])[]): [left: number, right: number][] {
  const all: [number, number][] = [];
  for (const [left = 0, right = 0] of pieces
    .map((piece) => piece.toSorted((a, b) => a - b))
    .sort(([a = 0], [b = 0]) => a - b)) {
    const before = all.at(-1);
    if (before && left - before[1] < 0.01) before[1] = Math.max(before[1], right);
    else all.push([left, right]);
  }
  return all;
}

type Range = readonly [from: number, to: number];

const words = new Intl.Segmenter(undefined, { granularity: 'word' });

/** The word at an offset; at the start of blanks, the one before them. */
export function wordAround(text: string, offset: number): Range {
  const segments = Array.from(words.segment(text), ({ segment, index }) => [index, index + segment.length] as const);
  const holding = segments.findIndex(([, end]) => offset < end);
  const index = holding < 0 ? segments.length - 1 : holding;
  const word = segments[index];
  if (!word) return [offset, offset];
  const isBlank = text.slice(...word).trim() === '';
  return (isBlank && offset === word[0] && segments[index - 1]) || word;
}

export function paragraphAround(text: string, offset: number): Range {
  const next = text.indexOf('\n', offset);
  return [text.slice(0, offset).lastIndexOf('\n') + 1, next < 0 ? text.length : next];
}

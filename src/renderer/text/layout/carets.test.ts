import { expect, test } from 'vitest';
import { sampleText } from '../../../shared/project/samples.ts';
import {
  type CaretPosition,
  caretLines,
  caretX,
  lineOf,
  offsetAbove,
  offsetAt,
  paragraphAround,
  selectionRects,
  wordAround,
} from './carets.ts';
import { layoutText } from './text-layout.ts';

/** Every letter is ten pixels wide, every line ten high, and a line holds `room` letters. */
function linesOf(text: string, room: number, align: 'left' | 'right' = 'left') {
  const letters = (slice: string) => 10 * Array.from(new Intl.Segmenter().segment(slice)).length;
  const look = { w: room / 1.08, size: 10 / 3.6, minSize: 10 / 3.6, lineHeight: 1, shadow: false };
  return caretLines(text, layoutText(sampleText({ text, align, ...look }), letters), letters);
}
const at = (offset: number, upstream = false): CaretPosition => ({ offset, upstream });

test('no caret stands inside of an emoji, and a click beside it lands before or after it', () => {
  const lines = linesOf('a👩‍🚀b', 9);
  expect(lines[0]?.xs.filter((x) => x !== undefined).map(Math.round)).toEqual([0, 10, 20, 30]);
  expect([11, 19, 500].map((x) => offsetAt(lines, x, 5))).toEqual([at(1), at(6), at(7)]);
  expect(caretX(lines[0] as (typeof lines)[0], 4)).toBeCloseTo(10);
});

test('the break in a long word is the end of one line and the start of the next', () => {
  const lines = linesOf('abcdefgh', 5);
  expect([lineOf(lines, at(5, true)), lineOf(lines, at(5))]).toEqual([0, 1]);
  expect(offsetAt(lines, 99, 5)).toEqual(at(5, true));
  expect(offsetAbove(lines, at(5, true), 1, 50)).toEqual(at(8));
});

test('up and down keep to a goal, and go to the ends of the text beyond it', () => {
  const lines = linesOf('long one\nx\nlong two', 9);
  expect(offsetAbove(lines, at(6), 1, 60)).toEqual(at(10));
  expect(offsetAbove(lines, at(10), 1, 60)).toEqual(at(17));
  expect(offsetAbove(lines, at(6), -1, 60)).toEqual(at(0));
  expect(offsetAbove(lines, at(13), 1, 20)).toEqual(at(19));
});

test('blanks behind a line hang out of it, but not out of the box', () => {
  const [line] = linesOf('ab    ', 4, 'right');
  expect(line?.xs.map((x) => Math.round(x ?? -1))).toEqual([20, 30, 40, 40, 40, 40, 40]);
});

test('a selection shows the line breaks within it', () => {
  const lines = linesOf('ab\ncd', 9);
  const rects = (from: number, to: number) =>
    selectionRects(lines, from, to, 3).map(({ x, y, w }) => [x, y, w].map(Math.round));
  expect(rects(1, 4)).toEqual([
    [10, 0, 13],
    [0, 10, 10],
  ]);
  expect(rects(0, 2)).toEqual([[0, 0, 20]]);
  expect(rects(2, 2)).toEqual([]);
});

test('carets and selections go the way that words are read', () => {
  const lines = linesOf('שלום abc', 9);
  expect(lines[0]?.xs.map((x) => Math.round(x ?? -1))).toEqual([80, 70, 60, 50, 40, 0, 10, 20, 30]);
  const rects = selectionRects(lines, 3, 6, 3).map(({ x, w }) => [x, w].map(Math.round));
  expect(rects).toEqual([
    [0, 10],
    [30, 20],
  ]);
});

test.each([
  ['one two', 5, 'two'],
  ['one two', 3, 'one'],
  ['one two', 7, 'two'],
  ['  one', 0, '  '],
  ['', 0, ''],
])('in "%s", the word at %i is "%s"', (text, offset, word) => {
  expect(text.slice(...wordAround(text, offset))).toBe(word);
});

test('a paragraph lies between line feeds', () => {
  expect([0, 1, 3, 5].map((offset) => paragraphAround('\nab\ncd', offset))).toEqual([
    [0, 0],
    [1, 3],
    [1, 3],
    [4, 6],
  ]);
});

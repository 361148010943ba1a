/*
 * Checks how texts are cut and broken into lines, on a fake paint whose widths can be counted by
 * hand, and then the spacing and shadows of the iPhone's text.
 */
import { expect, test } from 'vitest';
import { graphemes } from '../../text/layout/graphemes.ts';
import { breakLines, ellipsize, fitWords, midEllipsize } from './fit-text.ts';
import type { OverlayPaint } from './paint.ts';
import { iosShadow, type OverlayTextStyle, sfTrack, shadow } from './text-style.ts';

/** Every character is ten points wide. */
const p = {
  d: { id: 'android' },
  ctx: { measureText: (text: string) => ({ width: 10 * graphemes(text).length }) },
} as unknown as OverlayPaint;
const st: OverlayTextStyle = { f: 'yt', size: 10, w: 400, color: '#fff' };

// The ellipsis takes room too, so 40 points hold three letters and the tail. It is returned even
// where it doesn't fit itself, and a joined emoji counts as one letter that is never split.
test.each([
  ['Hello', 50, 'Hello'],
  ['Hello', 40, 'Hel…'],
  ['Hello', 5, '…'],
  ['ab👨‍👩‍👧cd', 40, 'ab👨‍👩‍👧…'],
])('%s in %s points becomes %s', (text, room, expected) => expect(ellipsize(p, text, st, room)).toBe(expected));

test('a text is cut in its middle, or between two words', () => {
  // The ellipsis leaves 50 points. The end may take up to half, 25, which is two letters; the
  // start gets the remaining 30.
  expect(midEllipsize(p, 'abcdefghij', st, 60)).toBe('abc…ij');
  expect(fitWords(p, 'one two three', st, 90, 10)).toBe('one two');
  expect(fitWords(p, 'onetwothree', st, 60, 10)).toBe('onetw');
});

// A piece wider than the line is cut between letters, with at least one to a line: nothing fits
// into 5 points, and 'ab' still gives two lines.
test.each([
  ['one two three', 80, ['one two ', 'three']],
  ['one\n\ntwo', 80, ['one', '', 'two']],
  ['longerthanaline', 60, ['longer', 'thanal', 'ine']],
  ['日本語のテキスト', 30, ['日本語', 'のテキ', 'スト']],
  ['hi 👨‍👩‍👧👨‍👩‍👧', 40, ['hi 👨‍👩‍👧', '👨‍👩‍👧']],
  ['ab', 5, ['a', 'b']],
])('%s breaks as a phone breaks it', (text, room, lines) => expect(breakLines(p, text, st, room)).toEqual(lines));

test("the iPhone's letters are spaced by their size, and its shadows grow with the canvas", () => {
  expect([9, 10.5, 17, 18, 40].map((size) => Number(sfTrack(size).toFixed(4)))).toEqual([
    0.12, 0.09, -0.43, -0.4367, 0.38,
  ]);
  // A canvas doesn't scale shadowBlur with its transform, so the scale is multiplied in: 4.5 at a
  // scale of 3 gives 13.5.
  const ctx = { getTransform: () => ({ a: 3 }) } as unknown as CanvasRenderingContext2D;
  shadow(ctx, iosShadow('#000', 4.5));
  expect(ctx.shadowBlur).toBeCloseTo(13.5);
});

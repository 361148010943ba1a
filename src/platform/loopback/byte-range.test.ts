import { expect, test } from 'vitest';
import { byteRange } from './byte-range.ts';

const MB = 1024 * 1024;

test.each([
  [null, 1000, undefined],
  ['items=0-5', 1000, undefined],
  ['bytes=0-', 1000, { start: 0, end: 999 }],
  ['bytes=0-', 5 * MB, { start: 0, end: MB - 1 }],
  ['bytes=0-4999999', 5 * MB, { start: 0, end: 4_999_999 }],
  ['bytes=-300', 1000, { start: 700, end: 999 }],
  ['bytes=-5000', 1000, { start: 0, end: 999 }],
  ['bytes=900-5000', 1000, { start: 900, end: 999 }],
  ['bytes=1000-', 1000, 'outside'],
  ['bytes=5-3', 1000, 'outside'],
  ['bytes=-', 1000, 'outside'],
  ['bytes=0-', 0, 'outside'],
])('%s of %i bytes', (header, size, expected) => {
  expect(byteRange(header, size)).toEqual(expected);
});

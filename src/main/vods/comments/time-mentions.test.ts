/*
 * Checks which times are found in a comment, and which words are quoted with each.
 */
import { expect, test } from 'vitest';
import { commentMentions } from './time-mentions.ts';

const HOUR = 3600;

// 1:02:03 is 3600 + 120 + 3 = 3723 seconds. 12:34 is 754 seconds, past the 600 of a sixth of an
// hour. "gg" is too short to be a quote.
test.each([
  ['1:02:03 what a save 🔥', 12, [[3723, 'what a save']]],
  ['99:59', 12, [[5999, '']]],
  ['10:30:45 - the end', 12, [[37_845, 'the end']]],
  ['1:60:00 and 0:61', 12, []],
  ['123:45 1:23:456', 12, []],
  ['12:34 too late', 1 / 6, []],
  [
    '1:00 to 2:00',
    12,
    [
      [60, '1:00 to 2:00'],
      [120, '1:00 to 2:00'],
    ],
  ],
  [
    '1:00 intro\n2:00 | boss\n3:00 gg',
    12,
    [
      [60, 'intro'],
      [120, 'boss'],
      [180, ''],
    ],
  ],
  // A time that is none still ends the words before it.
  [
    '1:00 intro 0:61 boss 3:00 the end',
    12,
    [
      [60, 'intro'],
      [180, 'the end'],
    ],
  ],
])('%s', (text, hours, expected) => {
  const mentions = commentMentions(
    [
      { text: 'first!', likes: 9 },
      { text, likes: 3 },
    ],
    hours * HOUR,
  );
  expect(mentions.map(({ time, quote }) => [time, quote])).toEqual(expected);
  // The comment before it names no time but still counts, so the index is 1.
  expect(mentions.every(({ comment, likes }) => comment === 1 && likes === 3)).toBe(true);
});

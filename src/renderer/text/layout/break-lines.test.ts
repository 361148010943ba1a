/*
 * Checks where text breaks into lines, both for breakLines, which gives offsets and may split a
 * word, and for wrapLines, which gives strings and keeps words whole.
 */
import { expect, test } from 'vitest';
import { breakLines, wrapLines } from './break-lines.ts';

/** Every letter is one wide, whatever it is made of. */
const widthOf = (slice: string) => Array.from(new Intl.Segmenter().segment(slice)).length;

/** Each line's words, marked with "/" where it breaks inside of one and with "." where its paragraph ends. */
function lines(text: string, room: number) {
  return breakLines(text, room, widthOf).map(({ start, end, stop, hard }) => {
    // A line that isn't its paragraph's last and has no blanks after its words, so that stop
    // equals end, was broken without a blank.
    const mark = hard ? '.' : stop === end ? '/' : '';
    return text.slice(start, end) + mark;
  });
}

// A room of 0 still takes one letter on each line, and an emoji of several code points is never
// cut.
test.each<[text: string, room: number, lines: string[]]>([
  ['', 9, ['.']],
  ['a\n\nb', 9, ['a.', '.', 'b.']],
  ['one two  three', 8, ['one two', 'three.']],
  ['  one', 9, ['  one.']],
  ['   ', 9, ['.']],
  ['go abcdefgh on', 4, ['go', 'abcd/', 'efgh', 'on.']],
  ['👩🏽‍🚀é👍', 1, ['👩🏽‍🚀/', 'é/', '👍.']],
  ['今日は「配信」、やばーーい！', 5, ['今日は/', '「配信」、/', 'やばーー/', 'い！.']],
  ['wide', 0, ['w/', 'i/', 'd/', 'e.']],
])('a text %j breaks in a room of %i', (text, room, expected) => {
  expect(lines(text, room)).toEqual(expected);
});

test('offsets run on over paragraphs, and the blanks at a break belong to the line before it', () => {
  expect(breakLines('a\n\nb', 9, widthOf).at(-1)).toEqual({ start: 3, end: 4, stop: 4, hard: true });
  // The words end at 3, and the two blanks after them move stop to 5, where the next line starts.
  expect(breakLines('one  two', 4, widthOf)[0]).toEqual({ start: 0, end: 3, stop: 5, hard: false });
});

test('captions break between words only, and count blanks as one', () => {
  // The first line fills the room of 9 exactly once its blanks are counted as one; "unbelievable,"
  // is 13 wide and overflows.
  expect(wrapLines('so   it was\n\nunbelievable, really', 9, widthOf)).toEqual([
    'so it was',
    '',
    'unbelievable,',
    'really',
  ]);
  expect(wrapLines('本当に 面白い配信、GitHubで', 8, widthOf)).toEqual(['本当に 面白い', '配信、', 'GitHubで']);
});

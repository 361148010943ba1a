/*
 * Checks the plain functions behind the list of highlights: order and steps, what to load first,
 * where captions are cut, the store of passed-over moments, and the letters of a changing label.
 * Each test calls them with small made-up data, without drawing anything.
 */
import { expect, test } from 'vitest';
import type { Highlight } from '../../../shared/highlights/highlight.ts';
import { writtenText } from './captions/caption-text.ts';
import { graphemes, morphPlan } from './find/button/morph-plan.ts';
import { foundList, inRows, nextShown } from './found-list.ts';
import { wantedAround, wantedRows } from './list/wanted-first.ts';
import { parsePassedOver, passedIn, passOver, putBack } from './note/passed-over.ts';

const at = (time: number): Highlight => ({ time, start: time - 10, end: time + 10, level: 'maybe' });

test('rows go by their beginnings, and steps by the list as the service gave it', () => {
  const all = [50, 10, 90, 30].map(at);
  const [first, second, third, last] = all as [Highlight, Highlight, Highlight, Highlight];
  // 10.3 finds the moment at 10, so times needn't be equal; 700 finds none and is ignored.
  const list = foundList(all, [10.3, 700]);
  expect(list.removed).toEqual([second]);
  expect(inRows(list)).toEqual([last, first, third]);
  // Steps follow 50, 10, 90, 30 and skip the removed 10, so 50 leads to 90.
  expect(nextShown(list, first, 1)).toBe(third);
  expect(nextShown(list, second, 1)).toBe(third);
  expect(nextShown(list, first, -1)).toBeNull();
});

test('what is in sight comes first, then the next few rows or the neighbours of the open one', () => {
  const rows = Array.from({ length: 12 }, (_, place) => at(place));
  const places = (wanted: readonly Highlight[]) => wanted.map(({ time }) => time);
  // Three rows are in sight, 2 to 4, and the six after them follow.
  expect(places(wantedRows(rows, new Set(rows.slice(2, 5))))).toEqual([2, 3, 4, 5, 6, 7, 8, 9, 10]);
  expect(wantedRows(rows, new Set())).toEqual([]);
  const [one, , three] = rows as [Highlight, Highlight, Highlight];
  // The third row is given twice but comes out once.
  expect(places(wantedAround(one, rows.slice(0, 3), [three]))).toEqual([0, 1, 2]);
});

test('a caption ends where there is room, and never in half an emoji', () => {
  const done = (text: string) => ({
    status: 'done' as const,
    texts: ['first', text],
    choice: { style: 'short' as const, emojis: true, hashtags: false },
  });
  // The emoji takes two UTF-16 units, so 199 letters and an emoji make 201 and it goes whole; with
  // 198 letters it just fits in 200. A choice of 5 among two texts falls back to the last.
  expect(writtenText(done(`${'a'.repeat(199)}😀`), 5)).toBe('a'.repeat(199));
  expect(writtenText(done(`${'a'.repeat(198)}😀!`), 1)).toBe(`${'a'.repeat(198)}😀`);
  expect(writtenText({ status: 'writing' }, 0)).toBe('');
});

test('passed-over moments are kept for the VODs that were changed last', () => {
  let passed = parsePassedOver({ version: 1, vods: [{ key: 'old', at: 1, times: [5, -1, 'x'] }, { key: 7 }] });
  expect(passed).toEqual([{ key: 'old', at: 1, times: [5] }]);
  passed = passOver(passOver(passed, 'new', 61, 2), 'new', 61.2, 3);
  expect(passed).toMatchObject([{ key: 'new', at: 3, times: [61] }, { key: 'old' }]);
  // 61.4 takes out the 61, and a VOD without times left loses its entry.
  expect(putBack(passed, 'new', 61.4, 4).map(({ key }) => key)).toEqual(['old']);
  // The stamps 0 to 2 are older than the 3 of 'new', yet 'new' drops out: the order of changes
  // decides, not the stamp.
  for (let vod = 0; vod < 100; vod += 1) passed = passOver(passed, `${vod}`, 1, vod);
  expect(passed).toHaveLength(100);
  expect(passedIn(passed, 'new')).toEqual([]);
  expect(parsePassedOver({ version: 2, vods: passed })).toEqual([]);
});

test('a label keeps every letter that it can', () => {
  const [before, after] = [graphemes('Find highlights'), graphemes('Finding highlights')];
  const { kept, entering, leaving } = morphPlan(before, after);
  expect(kept).toHaveLength(15);
  expect(entering.map((place) => after[place]).join('')).toBe('ing');
  expect(leaving).toEqual([]);
  // The joined family emoji counts as one letter, so two leave.
  expect(morphPlan(graphemes('👩‍👩‍👧a'), graphemes('b')).leaving).toEqual([0, 1]);
});

import { expect, test } from 'vitest';
import { piecesOf, readsFromRight } from './reading-order.ts';

test.each<[line: string, fromLeft: string[]]>([
  ['plain 🔥 words', ['plain ', '🔥', ' words']],
  ['שלום 🔥 עולם!', [' עולם!', '🔥', 'שלום ']],
  ['חלק 2 של GitHub.', ['.', 'GitHub', ' של ', '2', 'חלק ']],
  ['see שלום 🔥 עולם there', ['see ', ' עולם', '🔥', 'שלום ', ' there']],
])('the pieces of "%s" stand as they are read', (line, expected) => {
  expect(piecesOf(line, readsFromRight(line, 0)).map(({ run }) => run.text)).toEqual(expected);
});

test('the first letter of a paragraph decides, whatever emoji stand before it', () => {
  const text = 'two words\n🔥 שלום you';
  expect([readsFromRight(text, 4), readsFromRight(text, 10)]).toEqual([false, true]);
});

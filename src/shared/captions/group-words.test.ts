import { expect, test } from 'vitest';
import type { CaptionWord } from '../project/caption.ts';
import { CAPTION_PRESETS, type CaptionLength, rulesOf } from '../project/caption-rules.ts';
import { twoLines, wordsToCaptions } from './group-words.ts';

/** Words with their start and end in tenths of a second: "so 0 2 what 2 4". */
function heard(text: string): CaptionWord[] {
  return [...text.matchAll(/(\S+) (-?\d+) (-?\d+)/g)].map(([, word = '', start, end]) => ({
    text: word,
    start: Number(start) / 10,
    end: Number(end) / 10,
  }));
}
const shown = (words: string, length: CaptionLength, offset = 0) =>
  wordsToCaptions(heard(words), length, offset).map(({ start, end, text }) => [
    text,
    Number(start.toFixed(3)),
    Number(end.toFixed(3)),
  ]);

test.each<[string, string, CaptionLength, number, (string | number)[][]]>([
  ['nothing heard', '', 'short', 0, []],
  [
    'a full caption, and a last one held to the shortest time',
    'so 0 2 what 2 4 now 10 12',
    'short',
    0,
    [
      ['so what', 0, 0.4],
      ['now', 1, 1.3],
    ],
  ],
  [
    'an offset',
    'so 0 2 what 2 4 now 10 12',
    'short',
    0.5,
    [
      ['so what', 0.5, 0.9],
      ['now', 1.5, 1.8],
    ],
  ],
  [
    'a comma ends short captions',
    'well, 0 4 yes 4 8',
    'short',
    0,
    [
      ['well,', 0, 0.4],
      ['yes', 0.4, 0.8],
    ],
  ],
  ['a comma does not end medium ones', 'well, 0 4 yes 4 8', 'medium', 0, [['well, yes', 0, 0.8]]],
  [
    'a short gap is closed, one of 0.3 s stays',
    'a. 0 4 b. 6 9 c. 12 20',
    'short',
    0,
    [
      ['a.', 0, 0.6],
      ['b.', 0.6, 0.9],
      ['c.', 1.2, 2],
    ],
  ],
  [
    'the shortest time ends where the next caption starts',
    'a. 0 1 b. 1 9',
    'short',
    0,
    [
      ['a.', 0, 0.1],
      ['b.', 0.1, 0.9],
    ],
  ],
  ['a pause that is exactly as long as allowed does not part words', 'a 0 6 b 11 12', 'short', 0, [['a b', 0, 1.2]]],
  ['a long word stays whole', 'incomprehensibilities 0 9', 'short', 0, [['incomprehensibilities', 0, 0.9]]],
  ['what ends before the start is dropped', 'a 0 3 b 10 12', 'word', -0.5, [['b', 0.5, 0.7]]],
  ['what begins before the start begins there', 'a 0 9', 'word', -0.5, [['a', 0, 0.4]]],
])('%s', (_, words, length, offset, expected) => {
  expect(shown(words, length, offset)).toEqual(expected);
});

test('custom rules start from the preset in use, and break after commas', () => {
  const words = heard('well, 0 4 yes 4 8');
  const rules = rulesOf('medium', CAPTION_PRESETS.short);
  expect(wordsToCaptions(words, 'custom', 0, rules)).toHaveLength(2);
  expect(wordsToCaptions(words, 'custom', 0, { ...rules, punctuation: false })).toHaveLength(1);
});

test('a text breaks where its longer line is shortest', () => {
  expect(twoLines(['aaa', 'bb', 'cc'], 5)).toBe('aaa\nbb cc');
  expect(twoLines(['aa', 'aa', 'aa', 'aa'], 5)).toBe('aa aa\naa aa');
  expect(twoLines(['aaa', 'bb'], 6)).toBe('aaa bb');
  expect(twoLines(['incomprehensible'], 5)).toBe('incomprehensible');
});

test('languages without blanks go by their letters, and break at their own marks', () => {
  const words = heard('今日 0 2 は 2 3 とても 3 5 楽しかっ 5 8 た、 8 9 次 9 10 は 10 11 何？ 11 14 よし 14 16');
  const texts = (length: CaptionLength) => wordsToCaptions(words, length).map(({ text }) => text);
  expect(texts('short')).toEqual(['今日はとても楽しかった、', '次は何？', 'よし']);
  expect(texts('sentence')).toEqual(['今日はとても楽しかった、次は何？', 'よし']);
  expect(texts('custom')[0]).toBe('今日は');
});

import { expect, test } from 'vitest';
import { joinWords, splitWords } from './text-words.ts';

test.each([
  ['one two', ['one', 'two']],
  ['今日は「配信」、やばーい！', ['今日', 'は', '「配信」、', 'や', 'ばー', 'い！']],
  ['New York に行く', ['New', 'York', ' に', '行く']],
  ['我用Wi-Fi看，很好玩', ['我', '用', 'Wi-Fi', '看，', '很', '好玩']],
  ['สวัสดีครับ วันนี้', ['สวัสดี', 'ครับ', ' วัน', 'นี้']],
])('%s is made of its words', (text, words) => {
  expect(splitWords(text)).toEqual(words);
  expect(joinWords(words)).toBe(text);
});

test('a line break parts words as a blank does, where they have one', () => {
  expect(joinWords(splitWords('so\nwhat'))).toBe('so what');
  expect(joinWords(splitWords('楽し\nかった'))).toBe('楽しかった');
});

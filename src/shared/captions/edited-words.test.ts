import { expect, test } from 'vitest';
import type { Caption, CaptionWord } from '../project/caption.ts';
import { pairWords, wordsOfCaptions } from './edited-words.ts';

const word = (text: string, start: number, end: number): CaptionWord => ({ text, start, end });
const heard = [
  word('So', 1, 1.2),
  word('what', 1.2, 1.6),
  word('now?', 2, 2.5),
  word('So', 8, 8.5),
  word('what', 8.5, 9),
];

const caption = (text: string, start: number, duration: number): Caption => ({ id: text, text, start, duration });
const read = (captions: Caption[], offset = 0) =>
  wordsOfCaptions(captions, heard, offset).map(({ text, start, end }) => [
    text,
    Number(start.toFixed(3)),
    Number(end.toFixed(3)),
  ]);

test('words keep their times through changes of case, accents and punctuation', () => {
  expect(pairWords(heard.slice(0, 3), ['SO,', '!!!', 'whát', 'then'])).toEqual([
    heard[0],
    undefined,
    heard[1],
    undefined,
  ]);
  expect(read([caption('so\nWhat!', 1, 1), caption('now', 2, 0.5)])).toEqual([
    ['so', 1, 1.2],
    ['What!', 1.2, 1.6],
    ['now', 2, 2.5],
  ]);
});

test('captions are shown an offset later than their words are heard', () => {
  expect(read([caption('so what', 1.5, 1)], 0.5)).toEqual([
    ['so', 1, 1.2],
    ['what', 1.2, 1.6],
  ]);
  // Heard before the start of what can be shown, it shows from 0 on.
  expect(wordsOfCaptions([caption('hey', 0, 1)], [word('hey', 0, 1)], -0.5)).toEqual([word('hey', 0, 1)]);
});

test('new words share the time between their neighbours by their length', () => {
  expect(read([caption('so ab abcde now', 1, 1.5)])).toEqual([
    ['so', 1, 1.2],
    ['ab', 1.2, 1.467],
    ['abcde', 1.467, 2],
    ['now', 2, 2.5],
  ]);
});

test('where there is no room for a new word, its neighbours make some', () => {
  expect(read([caption('so oh what', 1, 0.6)])).toEqual([
    ['so', 1, 1.1],
    ['oh', 1.1, 1.2],
    ['what', 1.2, 1.6],
  ]);
});

test('a caption moved away from its words keeps their rhythm', () => {
  expect(read([caption('so what', 5, 0.6)])).toEqual([
    ['so', 5, 5.2],
    ['what', 5.2, 5.6],
  ]);
});

test('a caption without any heard word spreads over its whole span', () => {
  expect(read([caption('ha !!!! ha', 4, 1.1)])).toEqual([
    ['ha', 4, 4.3],
    ['!!!!', 4.3, 4.8],
    ['ha', 4.8, 5.1],
  ]);
});

test('what still reads as heard has the words that were heard, also over a line break', () => {
  const words = [word('今', 1, 1.3), word('日は', 1.3, 2), word('良い', 2, 2.5)];
  const texts = (text: string) => wordsOfCaptions([caption(text, 1, 1.5)], words, 0).map((one) => one.text);
  expect(texts('今日は\n良い')).toEqual(['今', '日は', '良い']);
  expect(texts('今日は悪い')).toEqual(['今日', 'は', '悪い']);
});

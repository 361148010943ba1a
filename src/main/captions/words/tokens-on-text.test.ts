/*
 * Checks how tokens are laid onto the text of their line and then joined into timed words, from
 * the server's answer through to the cleaned words. The helper cuts a line by bytes, not letters,
 * so a small size splits letters between tokens as some servers do. Mask and spans are null
 * throughout, so neither pauses nor detected speech move or drop a word.
 */
import { expect, it } from 'vitest';
import { cleanHeardWords } from './clean-words.ts';
import { readAnswer } from './whisper-answer.ts';

/** A line whose tokens have some bytes each, and a twentieth of a second a byte; as servers write them. */
function line(text: string, size: number, start = 0) {
  const bytes = Buffer.from(text);
  const words = Array.from({ length: Math.ceil(bytes.length / size) }, (_, place) => {
    const [from, to] = [place * size, Math.min(bytes.length, (place + 1) * size)];
    // Half a letter decodes to the replacement character, which is what marks a cut letter later.
    return { word: bytes.toString('utf8', from, to), start: start + from / 20, end: start + to / 20, t_dtw: -1 };
  });
  return { text, start, end: start + bytes.length / 20, words };
}

/** As "今日 0 は 0.6", with the start of each word. */
const heard = (...segments: ReturnType<typeof line>[]) =>
  cleanHeardWords(readAnswer({ segments }), 'small.en', { mask: null, spans: null })
    .map(({ text, start }) => `${text} ${Number(start.toFixed(1))}`)
    .join(' ');

it.each([
  ['letters in several tokens', 'Привет, мир', 3, 'Привет, 0 мир 0.7'],
  ['words of several tokens, without blanks', '今日はとても良い。', 3, '今日 0 は 0.3 とても 0.5 良い。 0.9'],
  ['tokens that share letters', '今日はとても良い。', 2, '今日 0 は 0.3 とても 0.5 良い。 0.9'],
  ['a token of several words', '我觉得这个好玩', 99, '我 0 觉得 0.1 这个 0.5 好玩 0.8'],
  ['no sound of several words', ' (เสียงดนตรี) สวัสดี', 99, ' สวัสดี 1.7'],
  ['blanks of other words', 'New York に行く', 99, 'New 0 York 0.2  に 0.6 行く 0.8'],
])('reads %s', (_, text, size, words) => {
  // A word that begins by the text keeps its blank, hence the two spaces before に.
  expect(heard(line(text, size))).toBe(words);
});

it('begins a word with each line of a language without blanks', () => {
  expect(heard(line('始め', 3), line('OK', 2, 1), line('です', 3, 2))).toBe('始め 0 OK 1 です 2');
});

it('leaves a blank that is a token of its own with the word after it', () => {
  // Each token's place serves as its start in seconds.
  const words = ['York', ' ', 'に'].map((word, start) => ({ word, start, end: start + 1 }));
  const answer = readAnswer({ segments: [{ text: 'York に', start: 0, end: 3, words }] });
  expect(cleanHeardWords(answer, 'small.en', { mask: null, spans: null }).map(({ text }) => text)).toEqual([
    'York',
    ' に',
  ]);
});

it('times the words of a token by the alignment', () => {
  const token = (word: string, t_dtw: number) => ({ word, start: 0, end: 9, t_dtw });
  const words = [token('今日', 91), token('はいい', 151)];
  const answer = readAnswer({ segments: [{ text: '今日はいい', start: 0, end: 9, words }] });
  const times = cleanHeardWords(answer, 'small.en', { mask: null, spans: null });
  // The second token spans 0.91 to 1.51, so は, one letter of three, ends at 1.11; the model's
  // offset adds 0.09 to each end.
  expect(times.map(({ text, end }) => `${text} ${end.toFixed(1)}`)).toEqual(['今日 1.0', 'は 1.2', 'いい 1.6']);
});

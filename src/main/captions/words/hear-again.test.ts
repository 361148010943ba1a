/*
 * Checks what happens when sound is heard a second time: a looped line or a stretch of speech
 * without words is found first, and what the second hearing gives is then merged into the lines or
 * words already there. The helper makes lines of one second that touch, so repeats count as one
 * run unless a test leaves a gap. The last test covers the WAV bytes, written and read back.
 */
import { expect, it } from 'vitest';
import { longestCommonRun } from './common-run.ts';
import { loopedLines, replaceLoopedLine } from './looped-lines.ts';
import { gapsToHearAgain, hearAgainWindow, mergeReheardWords } from './skipped-speech.ts';
import { wavFile, wavSamples } from './wav.ts';
import type { HeardLine } from './whisper-answer.ts';

/** Lines of a second each, one after the other. */
const said = (from: number, ...texts: string[]): HeardLine[] =>
  texts.map((text, place) => ({
    text,
    start: from + place,
    end: from + place + 1,
    words: [{ word: ` ${text}`, start: from + place, end: from + place + 1, alignedAt: from + place + 1 }],
  }));
const LOOP = Array<string>(4).fill('Here we go.');

it.each([
  ['a line that repeats four times', said(2, ...LOOP), [{ line: 'here we go', start: 2, end: 6 }]],
  ['three times', said(2, ...LOOP.slice(1)), []],
  ['two words', said(0, ...Array<string>(10).fill('No way.')), []],
  ['a break between', [...said(0, ...LOOP.slice(2)), ...said(2.1, ...LOOP.slice(2))], []],
])('a loop: %s', (_, lines, loops) => {
  // In the last row two runs of two stand 0.1 seconds apart, more than the 0.05 allowed, so
  // neither reaches four.
  expect(loopedLines(lines)).toEqual(loops);
});

it('puts what is heard the second time in the place of a loop', () => {
  const lines = [...said(0, 'First.', 'Second thing.'), ...said(2, ...LOOP), ...said(6, 'Last.')];
  const [loop = { line: '', start: 0, end: 0 }] = loopedLines(lines);
  // The second hearing counts from its window at 1, so its line at 1 lands on 2 to 3, inside the
  // loop.
  const hearAgain = (...texts: string[]) =>
    replaceLoopedLine(lines, said(1, ...texts), 1, loop).map(({ text, start, looped }) =>
      looped ? 'looped' : `${text} ${start}`,
    );
  const looped = LOOP.map(() => 'looped');
  expect(hearAgain('Something new.')).toEqual([
    'First. 0',
    'Second thing. 1',
    'Something new. 2',
    ...looped,
    'Last. 6',
  ]);
  expect(hearAgain('Second thing.')).toEqual(['First. 0', 'Second thing. 1', ...looped, 'Last. 6']);
  // A second hearing that loops too changes nothing, and the very same array comes back.
  expect(replaceLoopedLine(lines, said(1, ...LOOP), 1, loop)).toBe(lines);
});

it('hears stretches again in which somebody speaks without a word', () => {
  const words = [
    { text: 'before', start: 10, end: 12 },
    { text: 'after', start: 18, end: 20 },
  ];
  const speech = [{ start: 10, end: 20 }];
  const [gap = { start: 0, end: 0 }, ...others] = gapsToHearAgain([], words, speech);
  expect([gap, others]).toEqual([{ start: 12.5, end: 17.5 }, []]);
  expect(hearAgainWindow(gap, 17.8)).toEqual({ start: 10.5, end: 17.8 });
  // The sound tag leaves only 16.2 to 17.5 uncovered, which is under the 1.5 seconds a gap needs.
  expect(gapsToHearAgain([{ text: '[Music]', start: 12, end: 16.2, words: [] }], words, speech)).toEqual([]);
  expect(gapsToHearAgain([], words, null)).toEqual([]);

  const merge = (text: string, start: number) =>
    mergeReheardWords(words, [{ text, start, end: start + 1 }], gap).map((word) => word.text);
  expect(merge('between', 14)).toEqual(['before', 'between', 'after']);
  expect(merge('Before', 14)).toEqual(['before', 'after']);
  // Its middle, 18.3, lies past the end of the gap at 17.5.
  expect(merge('between', 17.8)).toEqual(['before', 'after']);
  expect(longestCommonRun('xabcabd', 'abcabcabx')).toBe(5);
});

it('writes and reads WAV files, also with other chunks before the sound', () => {
  const sound = Int16Array.from({ length: 16_000 }, (_, n) => n - 8000);
  const file = Buffer.concat(wavFile(sound, 16_000, 0.5));
  expect(file).toHaveLength(44 + 48_000);
  expect(wavSamples(file)).toHaveLength(24_000);
  const odd = Buffer.from('LIST\x03\0\0\0abc\0', 'latin1');
  // The extra byte in front puts the samples at an odd offset, where they can't be read without a
  // copy.
  const tagged = Buffer.concat([Buffer.alloc(1), file.subarray(0, 36), odd, file.subarray(36)]).subarray(1);
  expect(wavSamples(tagged).subarray(0, 16_000)).toEqual(sound);
  expect(wavSamples(file.subarray(0, 36))).toHaveLength(0);
});

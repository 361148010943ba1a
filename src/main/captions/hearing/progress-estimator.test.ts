/*
 * Pins down the numbers behind caption progress: the estimate between two reports, the percentages
 * read from the server's output, and the spans read from the speech detector's.
 */
import { expect, test } from 'vitest';
import { progressEstimator, whisperProgress } from './progress-estimator.ts';
import { readSpeechSegments } from './speech-spans.ts';

test('progress glides through each half minute of sound and waits at its end', () => {
  const estimator = progressEstimator(600, 1200, 0);
  const at = (seconds: number) => Number(estimator.read(seconds * 1000).share.toFixed(3));
  // Half a minute is 0.05 of 600 seconds, and is expected to take 60. After those 60 the glide has
  // covered 1 - 1/e of it, about 0.032.
  expect([at(0), at(60), at(3600)]).toEqual([0, 0.032, 0.05]);
  estimator.report(25, 300_000);
  // Lower than the 25 before it, so it changes nothing.
  estimator.report(20, 301_000);
  expect([at(300), at(310)]).toEqual([0.25, 0.258]);
  expect(estimator.read(300_000).remainingSeconds).toBeCloseTo(900);
  estimator.report(100, 900_000);
  expect(estimator.read(900_000)).toEqual({ share: 1, remainingSeconds: 0 });
  expect(progressEstimator(5, Number.NaN, 0).read(60_000).share).toBe(0.999);
});

test('the percentages of the server are read over the edges of its output', () => {
  const heard: number[] = [];
  const read = whisperProgress((percent) => heard.push(percent));
  const line = (percent: string) => `whisper_print_progress_callback: progress = ${percent}%\n`;
  for (const text of [line('  5').slice(0, 20), line('  5').slice(20), `noise\n${line('  3')}${line(' 40')}`])
    read(text);
  // More than 100 is passed over without being remembered; otherwise the 100 after it would count
  // as a step back.
  read(line('272'));
  read(line('100'));
  expect(heard).toEqual([5, 40, 100]);
});

test('the spans of the speech detector count hundredths of a second', () => {
  const output = 'Detected 2 speech segments:\nSpeech segment 0: start = 29.00, end = 185.50\n';
  expect(readSpeechSegments(output)).toEqual([{ start: 0.29, end: 1.855 }]);
  // No speech gives an empty list, while output that cannot be read gives null.
  expect(readSpeechSegments('Detected 0 speech segments:\n')).toEqual([]);
  expect(readSpeechSegments('usage: …')).toBeNull();
});

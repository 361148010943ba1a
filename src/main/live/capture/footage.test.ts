import { expect, test } from 'vitest';
import type { Recording } from '../buffer/recording.ts';
import { rangesOf, type SavedSegment } from '../buffer/saved-segments.ts';
import { footageOf, latestEnd } from './footage.ts';

/** A recording of segments that begin at these seconds and last two. */
function recorded(...starts: readonly number[]): Recording {
  const saved = starts.map((start, sequence): SavedSegment => {
    const common = { initFile: null, duration: 2, variant: '720p', afterBreak: false };
    return { ...common, sequence, file: `${start}`, start: start * 1000 };
  });
  const status = { ranges: rangesOf(saved), lowered: null, struggling: false, failure: null };
  return { saved, status, hurry: () => {} } as Partial<Recording> as Recording;
}
const footage = async (recording: Recording, from: number, to: number) => {
  const found = await footageOf(recording, from * 1000, to * 1000);
  return found && [found.from / 1000, ...found.segments.map(({ file }) => file)];
};

test('a clip gets the segments that cover it, and begins with what there is', async () => {
  const recording = recorded(0, 2, 6, 8, 10, 30, 32);
  expect(await footage(recording, 1, 9)).toEqual([1, '0', '2', '6', '8']);
  // A segment was lost from 4 to 6.
  expect(await footage(recording, 5, 9)).toEqual([6, '6', '8']);
  expect(await footage(recording, 2, 4)).toEqual([2, '2']);
  // Advertisements were shown from 12 to 30.
  expect(await footage(recording, 11, 31)).toBeNull();
  expect(await footage(recording, -5, 3)).toBeNull();
});

test('a clip of now ends with the recording, unless that has stood still', () => {
  const recording = recorded(0, 2);
  expect(latestEnd(recording, 9000)).toBe(4000);
  expect(latestEnd(recording, 3000)).toBe(3000);
  expect(latestEnd(recording, 60_000)).toBe(60_000);
});

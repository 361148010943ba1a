/*
 * Checks the sound store, the sums in single precision, the rounding to half precision and the
 * split of frames and words into hours. The first test works on real files in a temporary folder,
 * and its steps depend on each other: what is pushed first is then read, measured and in part
 * forgotten. The others call plain functions with values at the edges of rounding.
 */
import { mkdtemp, readdir } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { pairwiseSum, SOUND_RATE, toFloat16 } from './loudness.ts';
import { frameAfter, framesInPart, partWord, wordsBetween } from './part-times.ts';
import { createSoundStore } from './sound-store.ts';

test('the sound of a VOD lies on disk hour by hour, and is measured as it comes', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'sound-'));
  const store = createSoundStore(folder, 3599);
  const { signal } = new AbortController();
  // Asked for before any sound is there, so this promise has to stay open until the pushes below
  // get past 3600.5.
  const reached = store.reach(3600.5, signal);
  // One second of full volume, one of half of it, and a silent one.
  for (const volume of [1, 0.5, 0]) store.push(new Float32Array(SOUND_RATE).fill(volume));
  await reached;
  store.end();
  await store.reach(9999, signal);
  // Spans both files: half a second at full volume, then half a second at 0.5, where 0.5 × 32,767
  // = 16,383.5 is stored as 16,384.
  const around = await store.read(3599.5, 3600.5);
  expect([around.length, around[0], around.at(-1)]).toEqual([SOUND_RATE, 32_767, 16_384]);
  // Two values a second: half volume is about -6 dB, and silence gives -120 instead of minus
  // infinity.
  expect(store.loudness(0, 3602).map(Math.round)).toEqual([0, 0, -6, -6, -120, -120]);
  expect(store.loudness(3600, 3600.5)).toHaveLength(1);
  expect(await readdir(folder)).toEqual(['sound-0.raw', 'sound-1.raw']);
  await store.forget(1);
  expect(await readdir(folder)).toEqual(['sound-1.raw']);
  // What was forgotten reads as zeros, so the samples after it keep their places.
  expect([...(await store.read(3599.5, 3600.5))].slice(-SOUND_RATE / 2 - 1, -SOUND_RATE / 2 + 1)).toEqual([0, 16_384]);
  await store.close();
});

test('a sum in single precision is the same in whatever pieces it is added up', () => {
  const values = Float32Array.from({ length: 129 }, (_, place) => 1 / (place + 1));
  const halves = Math.fround(pairwiseSum(values, 0, 64) + pairwiseSum(values, 64, 65));
  expect(pairwiseSum(values)).toBe(halves);
  // Neighbours near 1e8 lie 8 apart in single precision, so the added ones are rounded away.
  expect(pairwiseSum(Float32Array.of(1e8, 1, 1, 1))).toBe(1e8);
});

// 65,520 lies halfway between the largest half, 65,504, and the next step, and goes to infinity;
// 2.5 steps of 2 ** -24 go to the even 2.
test.each([
  [65_519, 65_504],
  [65_520, Number.POSITIVE_INFINITY],
  [0.1, 0.0999755859375],
  [2.5 * 2 ** -24, 2 * 2 ** -24],
  [-120.03, -120],
])('%d in half precision is %d', (value, half) => {
  expect(toFloat16(value)).toBe(half);
});

test('frames and words belong to the hour in which they begin', () => {
  expect([0, 5, 3582].map(frameAfter)).toEqual([0, 0, 358]);
  expect([3605, 3605.1].map((end) => framesInPart(1, end, true))).toEqual([0, 1]);
  expect(framesInPart(0, 100, false)).toBe(360);
  // Times are rounded before the hour is chosen: 3599.996 becomes 3600, so 'last' falls into the
  // second hour.
  const words = [partWord('next', 3600, 3601), partWord('last', 3599.996, 3599.99), partWord('first', 1.004, 1.001)];
  expect(wordsBetween(words, 0, 3600)).toEqual([{ w: 'first', s: 1, e: 1 }]);
  expect(wordsBetween(words, 3600, 7200).map(({ w }) => w)).toEqual(['next', 'last']);
});

/*
 * Checks soundShift on made-up streams whose true shift is known. Seeded noise stands for voices
 * and games, and heard mixes them with the delays that a test asks for, so each run compares the
 * same samples.
 */
import { expect, test } from 'vitest';
import { SHIFT_RATE, soundShift } from './sound-shift.ts';

const SECONDS = 20;

/** Noise that is the same for the same seed: mulberry32. */
function noise(seed: number, seconds: number): Float32Array {
  let state = seed;
  return Float32Array.from({ length: seconds * SHIFT_RATE }, () => {
    // Keeps the state a 32-bit integer, which the shifts and Math.imul count on.
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    // Read as unsigned, the value lands from -1 up to just under 1: 0 gives -1 and 2 ** 31 gives
    // 0.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 31 - 1;
  });
}

const talk = noise(1, 60);
const friend = noise(2, 60);

/** What a stream lets hear: voices, each with its delay in ms and its loudness, over a game of its own. */
function heard(game: number, ...voices: [voice: Float32Array, delay: number, level: number][]): Float32Array {
  const sound = noise(game, SECONDS);
  return sound.map((value, index) =>
    voices.reduce((sum, [voice, delay, level]) => {
      // Starts 30 s into the voice, so that there is sound on both sides. A delay of 1400 ms reads
      // 11,200 samples earlier; with -12,300 ms the last 2.3 s lie beyond the 60 s voice and add
      // nothing.
      const at = 30 * SHIFT_RATE + index - Math.round((delay * SHIFT_RATE) / 1000);
      return sum + level * (voice[at] ?? 0);
    }, value),
  );
}

test('the same talk over two games is found to the millisecond, in both directions', () => {
  const first = heard(10, [talk, 0, 1]);
  expect(soundShift(first, heard(11, [talk, 1400, 0.7]))).toBeCloseTo(1400, 0);
  expect(soundShift(first, heard(11, [talk, -12_300, 1]))).toBeCloseTo(-12_300, 0);
});

test('streams that share nothing have no shift', () => {
  expect(soundShift(heard(10, [talk, 0, 1]), heard(11, [friend, 0, 1]))).toBeNull();
  expect(soundShift(new Float32Array(SECONDS * SHIFT_RATE), heard(11))).toBeNull();
});

test('friends who hear each other late are aligned by the middle', () => {
  // The talk is 1510 ms apart in the two streams and the friend 1230 ms, which gives two peaks
  // with 1370 in the middle.
  const [apart, delay] = [1370, 140];
  const first = heard(10, [talk, 0, 1], [friend, delay, 1]);
  const second = heard(11, [talk, apart + delay, 1], [friend, apart, 1]);
  expect(soundShift(first, second)).toBeCloseTo(apart, 0);
});

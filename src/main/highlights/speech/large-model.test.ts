import { expect, test } from 'vitest';
import type { SpeechModelState } from '../../../shared/captions/speech-models.ts';
import { largeModelSuits } from './large-model-suits.ts';
import { createModelWaiter, decideOnModel } from './wait-for-large-model.ts';

test.each([
  [{ machine: 'none' }, false],
  [{ machine: 'built-in' }, false],
  [{ card: 'failed' }, false],
  [{ card: 'off' }, false],
  [{ rates: { 'large-v3-turbo': 2 } }, false],
  [{ rates: { 'large-v3-turbo': 1.6 } }, true],
  [{ machine: 'apple-silicon' }, true],
] as const)('%j: the large model hears whole VODs: %s', (facts, large) => {
  expect(largeModelSuits({ machine: 'card', card: 'on', rates: {}, ...facts }).large).toBe(large);
});

const loading = (percent: number): SpeechModelState => ({ state: 'downloading', received: percent, total: 100 });

test.each<[SpeechModelState, number, string]>([
  [loading(2), 14, 'wait'],
  [loading(10), 15, 'wait'],
  [loading(2), 15, 'too slow to wait for (about 13 min more)'],
  [loading(0), 15, 'too slow to wait for (nothing came)'],
  [loading(99), 300, 'still downloading after 5 min'],
  [{ state: 'missing' }, 1, 'its download was cancelled'],
  [{ state: 'failed', reason: 'connection' }, 1, 'it failed (connection)'],
  [{ state: 'ready' }, 1, 'ready'],
])('%j after %d s', (state, seconds, expected) => {
  const decision = decideOnModel(state, { at: 0, received: 0 }, seconds * 1000);
  expect('why' in decision ? decision.why : decision.now).toBe(expected);
});

test('a download that one VOD gave up is waited for by no other; a full disk starts none', async () => {
  const { signal } = new AbortController();
  let state: SpeechModelState = { state: 'missing' };
  let free = 1.5e9;
  let starts = 0;
  const wait = createModelWaiter({
    state: () => state,
    start: () => {
      starts += 1;
      state = loading(1);
    },
    freeBytes: async () => free,
  });
  expect(await wait(signal, () => {})).toBe(false);
  expect(starts).toBe(0);
  free = 1e12;
  const shares: number[] = [];
  const waited = await wait(signal, (share) => {
    shares.push(share);
    state = { state: 'ready' };
  });
  expect([waited, starts, shares]).toEqual([true, 1, [0.01]]);
});

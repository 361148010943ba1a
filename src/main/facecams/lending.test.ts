/*
 * Plays the analysis itself: the tests report results through checked and failed, and read what
 * the Editor would get. Each test starts with a fresh lending that holds two clips of broadcast
 * 'one', early at 0 to 30 s and late at 100 to 120 s, both still waiting for their own check.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { FacecamAnalysis } from '../../shared/facecams/answer.ts';
import { createFacecamLending } from './lending.ts';

const nothing: FacecamAnalysis = { stretches: [], found: [], fullframe: false, guess: null };
const withCam = (left: number): FacecamAnalysis => ({
  ...nothing,
  found: [{ box: [left, 0, left + 0.2, 0.3], kind: 'boxed', score: 3 }],
});
const leftOf = async (answer: Promise<FacecamAnalysis> | undefined) => (await answer)?.found[0]?.box[0];

let lending: ReturnType<typeof createFacecamLending>;
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  lending = createFacecamLending();
  lending.add('early', 30, { vod: 'one', from: 0, to: 30 });
  lending.add('late', 20, { vod: 'one', from: 100, to: 120 });
});

test('a clip shows the cams of the nearest clip of its broadcast until its own are known', async () => {
  lending.add('middle', 10, { vod: 'one', from: 90, to: 100 });
  lending.add('other', 10, { vod: 'two', from: 90, to: 100 });
  lending.checked('early', withCam(0.1));
  lending.checked('late', withCam(0.4));
  // The gap to early is 90 - 30 = 60 s and to late 100 - 100 = 0 s, so late's cams replace those
  // lent first.
  expect(lending.turn('middle')).toBe('stand-in');
  expect(lending.turn('other')).toBe('new');
  const answer = lending.forEditor('middle');
  expect((await answer)?.stretches).toMatchObject([{ start: 0, end: 10 }]);
  expect(await leftOf(answer)).toBe(0.4);
  expect(lending.turn('middle')).toBe('shown');

  // What the Editor has shown stays, and whoever wants the clip's own cams gets them.
  const own = lending.ownCheck('middle');
  // Resolves the promise of ownCheck, while the answer already shown stays at 0.4.
  lending.checked('middle', withCam(0.7));
  expect(await leftOf(lending.forEditor('middle'))).toBe(0.4);
  expect((await own)?.found[0]?.box[0]).toBe(0.7);
  expect(lending.lentShown('middle')).toBe(true);
});

test('a clip prefers its own cams, but borrowed ones to none', async () => {
  lending.checked('early', withCam(0.1));
  lending.checked('late', withCam(0.7));
  expect(await leftOf(lending.forEditor('late'))).toBe(0.7);
  lending.add('empty', 20, { vod: 'one', from: 40, to: 60 });
  lending.checked('empty', nothing);
  // Early lies 40 - 30 = 10 s away and late 100 - 60 = 40 s, so early lends.
  expect(await leftOf(lending.forEditor('empty'))).toBe(0.1);
});

test('the Editor waits for the first answer, and hears of a failure', async () => {
  const early = lending.forEditor('early');
  const late = lending.forEditor('late');
  expect(lending.turn('late')).toBe('editor');
  // Rejects just those who wait for early; late goes on waiting for its own result.
  lending.failed('early', new Error('unreadable'));
  await expect(early).rejects.toThrow('unreadable');
  lending.checked('late', { ...withCam(0.5), fullframe: true });
  expect(await leftOf(late)).toBe(0.5);
  // A camera that fills the frame is nothing to lend.
  expect(lending.forEditor('early')).toBeUndefined();
  expect(lending.forEditor('unknown')).toBeUndefined();
});

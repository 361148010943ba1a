/*
 * Lets two users exchange what they know of one streamer through a test service. `watcher` signs a
 * user in with Luna as the only streamer, and its `tell` stores a memory and schedules the
 * sending. The first test follows layouts from both users to the service and back, then through
 * opting out and signing out. The second replaces the service's answer to see what the reader
 * keeps of it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { AccountService } from '../../../../service/server.ts';
import { startComputer, testService } from '../../sign-in/stand-in-user.ts';

vi.mock('../analysis-process.ts', () => ({ facecamProcessReady: async () => false }));

beforeEach(() => {
  vi.stubEnv('STROVIA_TELEMETRY', 'on');
  // Sends wait 50 ms here instead of 30 seconds.
  vi.stubEnv('STROVIA_LAYOUT_DELAY_MS', '50');
});

/** Somebody who watches Luna, under an id that only this computer knows. */
async function watcher(service: AccountService, user: string, id: string) {
  const computer = await startComputer(service);
  const { changeStreamerMemory } = await import('../memory/streamer-memory.ts');
  const { scheduleLayoutSend } = await import('./send-layout.ts');
  const { fetchSharedLayouts, sharedLayout, faceReferences } = await import('./fetch-layouts.ts');
  const { startLayoutSync } = await import('./start-layout-sync.ts');
  const { changeSettings } = await import('../../core/settings.ts');
  await computer.signInAs(user);
  // The two users spell the channel differently, so they only meet if its case doesn't matter: the
  // second test finds `Luna` under the key `twitch/luna`.
  const luna = {
    id,
    platform: 'twitch' as const,
    channel: id === 'l' ? 'Luna' : 'luna',
    name: 'Luna',
    favourite: false,
  };
  await computer.accounts.commitAccounts({ ...computer.accounts.accountsNow(), streamers: [luna] });
  return {
    ...{ computer, fetchSharedLayouts, sharedLayout, faceReferences, startLayoutSync, changeSettings },
    tell: async (left: number, face: number) => {
      // Two things here must not be passed on: the file path in `_sources`, and the face of only
      // two numbers, which `layoutOf` filters out for its length.
      const position = { box: [left, 0, left + 0.2, 0.2] as [number, number, number, number], kind: 'boxed' as const };
      await changeStreamerMemory(id, () => ({
        chosen: [],
        positions: [{ ...position, clips: 2, sources: 1, _sources: ['/home/me/secret.mp4'], last_seen: 5 }],
        faces: [Array(128).fill(face), [1, 2]],
        updatedAt: 1,
      }));
      scheduleLayoutSend(id);
    },
  };
}

test('users tell each other where a streamer’s cam stands, and nothing of their files', async () => {
  const service = await testService();
  const sent: string[] = [];
  service.script['PUT /v1/layouts'] = async (request) => void sent.push(await request.text());
  const ana = await watcher(service, 'ana', 'l');
  await ana.tell(0.1, 1);
  await vi.waitFor(() => expect(sent).toHaveLength(1));
  const ben = await watcher(service, 'ben', 'other');
  // Only 0.01 beside the other user's box, so both count as one position: 2 and 2 clips become the
  // 4 expected below. The faces differ and both remain.
  await ben.tell(0.11, 2);
  await vi.waitFor(() => expect(sent).toHaveLength(2));
  expect(sent.join()).not.toContain('secret');

  // A recorded request needn't be stored yet, so the fetch is repeated until both layouts are in
  // the answer.
  await vi.waitFor(async () => {
    await ben.fetchSharedLayouts();
    expect(ben.sharedLayout('other')).toMatchObject({ positions: [{ clips: 4, last_seen: 5 }], faces: { length: 2 } });
  });
  expect(ben.faceReferences()).toMatchObject([{ id: 'other', refs: { length: 2 } }]);
  // Opting out blocks reading at once, without a new fetch.
  await ben.changeSettings({ analytics: false });
  expect([ben.sharedLayout('other'), ben.faceReferences()]).toEqual([undefined, []]);
  await ben.changeSettings({ analytics: true });
  // Started only now, because its sign-in listener is what forgets the layouts on signing out. The
  // next fetch waits a second after a change, so right after signing in again there is still
  // nothing.
  ben.startLayoutSync();
  await ben.computer.ask.signOut(ben.computer.window);
  await ben.computer.signInAs('ben');
  expect(ben.sharedLayout('other')).toBeUndefined();
});

test('of an answer only what we would send ourselves is used', async () => {
  const service = await testService();
  const ana = await watcher(service, 'ana', 'l');
  const position = { box: [0, 0, 0.2, 0.2], kind: 'boxed', clips: 1, last_seen: 1 };
  const face = Array(128).fill(0.5);
  // Only the first position is usable: the others have an edge of 7, an edge of null, or no box at
  // all.
  const positions = [
    position,
    { ...position, box: [0, 0, 7, 1] },
    { ...position, box: [0, 0, null, 1] },
    { kind: 'x' },
  ];
  // Of the faces, one is a number short, one holds a null and one is a string.
  const layout = { positions, faces: [face, face.slice(1), face.with(3, null), 'face'] };
  service.script['POST /v1/layouts/query'] = () => Response.json({ layouts: { 'twitch/luna': layout, nobody: 7 } });
  await ana.fetchSharedLayouts();
  expect(ana.sharedLayout('l')).toEqual({ positions: [position], faces: [face] });
  // This body isn't JSON, so parsing throws and the layouts fetched before stay.
  service.script['POST /v1/layouts/query'] = () => new Response('nonsense');
  await ana.fetchSharedLayouts();
  expect(ana.sharedLayout('l')).toBeDefined();
});

import { mkdtempSync, readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AppWindow } from '../../platform/app-window.ts';
import { type PresenceScene, PresenceSceneSchema } from '../../shared/presence/presence-scene.ts';
import { DISCORD_OPS, discordFrame, readDiscordFrames } from './discord-frames.ts';
import { discordSocketPaths } from './discord-socket.ts';
import { startStandInDiscord } from './stand-in-discord.ts';

let discord: Awaited<ReturnType<typeof startStandInDiscord>>;
let folder: string;
const window = {} as AppWindow;
const TEN_IN_THE_EVENING = new Date(2026, 4, 1, 22).getTime();

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance', 'Date'], now: TEN_IN_THE_EVENING });
  discord = await startStandInDiscord();
  folder = mkdtempSync(join(tmpdir(), 'presence-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  vi.stubEnv('STROVIA_DISCORD_APPLICATION', '1234567890123456789');
  vi.stubEnv('XDG_RUNTIME_DIR', discord.runtime);
  vi.resetModules();
});
afterEach(() => {
  discord.stop();
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

async function start() {
  const settings = await import('../core/settings.ts');
  await settings.loadSettings(join(folder, 'settings.json'), folder);
  await settings.changeSettings({ language: 'en' });
  const presence = await import('./presence.ts');
  await presence.startPresence();
  return {
    ...settings,
    ...presence,
    report: (scene: PresenceScene) => presence.presenceHandlers.reportPresence(scene, window),
  };
}

const details = () => discord.shown.map((activity) => activity?.details ?? null);
const until = (check: () => void) => vi.waitFor(check, { interval: 5 });
/** Lets time pass, and Discord answer meanwhile. */
async function pass(ms: number) {
  await discord.quiet();
  vi.advanceTimersByTime(ms);
  await discord.quiet();
}

test('the profile follows the scene, at the pace that Discord allows', async () => {
  const { report, changeSettings, stopPresence } = await start();
  await until(() => expect(details()).toEqual(['Creating clips']));
  expect(discord.received[0]).toEqual({ op: 0, payload: { v: 1, client_id: '1234567890123456789' } });
  expect(discord.shown[0]).toMatchObject({ type: 0, timestamps: { start: TEN_IN_THE_EVENING } });

  await pass(100);
  report({ kind: 'editing' });
  await pass(2000);
  report({ kind: 'watching', streams: 2 });
  await pass(1800);
  expect(details()).toHaveLength(1);
  await pass(200);
  await until(() => expect(details().slice(1)).toEqual(['Watching 2 streams']));
  expect(discord.shown[1]).toMatchObject({ type: 3 });

  await changeSettings({ discordPresence: false });
  await until(() => expect([details().at(-1), discord.connections()]).toEqual([null, 0]));
  await changeSettings({ discordPresence: true });
  await until(() => expect(details().at(-1)).toBe('Watching 2 streams'));
  stopPresence();
  await until(() => expect([details().at(-1), discord.connections()]).toEqual([null, 0]));
});

test('a Discord that knows no watching shows it as playing, and a lost one is found again', async () => {
  discord.refusesWatching = true;
  const { report } = await start();
  await until(() => expect(discord.shown).toHaveLength(1));
  report({ kind: 'watching', streams: 1 });
  await pass(4000);
  await until(() => expect(discord.shown.at(-1)).toMatchObject({ type: 0, details: 'Watching a stream' }));

  discord.refusesWatching = false;
  discord.sendAll(discordFrame(DISCORD_OPS.close, { code: 1000, message: 'bye' }));
  await until(() => expect(discord.connections()).toBe(0));
  await pass(15_000);
  await until(() => expect(discord.shown.at(-1)).toMatchObject({ type: 3 }));
});

test('the clips of the day are counted until midnight, over restarts', async () => {
  const first = await start();
  await Promise.all([first.countClipToday(), first.countClipToday()]);
  await until(() => expect(JSON.parse(readFileSync(join(folder, 'clips-today.json'), 'utf8')).count).toBe(2));
  first.stopPresence();
  await until(() => expect(discord.connections()).toBe(0));

  vi.resetModules();
  const { report } = await start();
  report({ kind: 'editing' });
  await until(() => expect(discord.shown.length).toBeGreaterThan(1));
  await pass(4000);
  await until(() => expect(discord.shown.at(-1)).toMatchObject({ details: 'Editing a clip', state: '2 clips today' }));
  await pass(2 * 3_600_000);
  await pass(4000);
  await until(() => expect(discord.shown.at(-1)).not.toHaveProperty('state'));
});

test('frames come in pieces, and one that is too large ends the connection', async () => {
  const largest = Buffer.concat([discordFrame(1, 'a'.repeat(2 ** 20 - 2)), discordFrame(3, 'ping')]);
  expect(readDiscordFrames(largest).frames.map(({ op }) => op)).toEqual([1, 3]);
  expect(readDiscordFrames(largest.subarray(0, 1000))).toMatchObject({ frames: [], broken: false });
  expect(readDiscordFrames(discordFrame(1, 'a'.repeat(2 ** 20 - 1)))).toMatchObject({ frames: [], broken: true });

  await start();
  await until(() => expect(discord.shown).toHaveLength(1));
  discord.sendAll(discordFrame(DISCORD_OPS.ping, { at: 7 }));
  await until(() => expect(discord.received.at(-1)).toEqual({ op: DISCORD_OPS.pong, payload: { at: 7 } }));
  discord.sendAll(discordFrame(1, 'a'.repeat(2 ** 20 - 1)));
  await until(() => expect(discord.connections()).toBe(0));
});

test.each([{ kind: 'watching', streams: 7 }, { kind: 'watching', streams: 2.5 }, { kind: 'sleeping' }, null])(
  '%j is no scene',
  (scene) => expect(PresenceSceneSchema.safeParse(scene).success).toBe(false),
);

test('Discord is looked for where each system has it', () => {
  expect(discordSocketPaths('win32', {}).at(-1)).toBe('\\\\?\\pipe\\discord-ipc-9');
  expect(discordSocketPaths('darwin', { TMPDIR: '/var/x' })).toHaveLength(10);
  const linux = discordSocketPaths('linux', { XDG_RUNTIME_DIR: '', TMP: '/run/1' });
  expect([linux.length, linux[0], linux[10]]).toEqual([
    60,
    '/run/1/discord-ipc-0',
    '/run/1/snap.discord/discord-ipc-0',
  ]);
});

import { mkdtempSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { emptyAccounts } from '../../../shared/accounts/accounts-document.ts';

/** Twitch, as it answers its own page: those in `live` are live. */
const site = { live: new Set<string>(), asked: 0, line: 'fine' as 'fine' | 'dead' };

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setInterval', 'Date'], now: Date.UTC(2027, 0, 1, 12) });
  vi.resetModules();
  vi.stubEnv('STROVIA_USER_DATA', mkdtempSync(join(tmpdir(), 'status-')));
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  Object.assign(site, { live: new Set(), asked: 0, line: 'fine' });
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    site.asked += 1;
    if (site.line === 'dead') throw Object.assign(new TypeError('fetch failed'), { cause: { code: 'ENOTFOUND' } });
    const logins: string[] = JSON.parse(/logins: (\[.*?\])/.exec(JSON.parse(body).query)?.[1] ?? '');
    const users = logins.map((login) => ({
      login,
      profileImageURL: `https://pictures.test/${login}`,
      stream: site.live.has(login)
        ? { title: 'Hi', viewersCount: 5, createdAt: null, game: { displayName: 'Chess' } }
        : null,
      lastBroadcast: { startedAt: '2026-12-31T00:00:00Z' },
    }));
    return Response.json({ data: { users } });
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
  vi.restoreAllMocks();
});

const streamersNamed = (names: readonly string[]) =>
  names.map((name) => {
    const platform = name.startsWith('@') ? ('youtube' as const) : ('twitch' as const);
    return { id: name, platform, channel: name, name, favourite: false };
  });

async function startWith(names: readonly string[], folder = process.env.STROVIA_USER_DATA ?? '') {
  const { commitAccounts, loadAccounts } = await import('../../accounts/accounts-store.ts');
  await loadAccounts(folder);
  const watch = (now: readonly string[], favourite = false) =>
    commitAccounts({ ...emptyAccounts(), streamers: streamersNamed(now).map((each) => ({ ...each, favourite })) });
  await watch(names);
  const { currentLiveStatus } = await import('./known-status.ts');
  const { startLiveChecks } = await import('./live-checks.ts');
  const { loadLiveMemory, saveLiveMemoryAtQuit } = await import('./live-memory.ts');
  return { watch, status: currentLiveStatus, startLiveChecks, loadLiveMemory, saveLiveMemoryAtQuit };
}

test('three hundred streamers are three requests, and a star is none', async () => {
  const names = Array.from({ length: 300 }, (_, index) => `s${index}`);
  site.live.add('s250');
  const { status, startLiveChecks, watch } = await startWith(names);
  expect(status().check).toMatchObject({ ready: false, unchecked: names });
  startLiveChecks();
  await vi.waitFor(() => expect(status().check.ready).toBe(true));
  expect(site.asked).toBe(3);
  expect(status().status.s250).toMatchObject({ live: true, viewers: 5, category: 'Chess', title: 'Hi' });
  expect(status().status.s0).toMatchObject({ live: false, lastLiveAt: Date.UTC(2026, 11, 31) });

  await watch(names, true);
  await watch(names.slice(1));
  expect(site.asked).toBe(3);
  expect(status().status).not.toHaveProperty('s0');
  site.live.add('new');
  await watch([...names, 'new']);
  await vi.waitFor(() => expect(status().status.new).toMatchObject({ live: true }));
  expect(site.asked).toBe(7);
});

test('without a network nobody turns offline', async () => {
  site.live.add('ada');
  const { status, startLiveChecks, watch } = await startWith(['ada', '@eve']);
  const { checkLiveNow } = await import('./check-live-now.ts');
  const { noteAnswer } = await import('./live-checks.ts');
  startLiveChecks();
  await vi.waitFor(() => expect(status().status.ada?.live).toBe(true));
  site.line = 'dead';
  await watch(['ada', '@eve', 'bob']);
  await vi.waitFor(() => expect(status().check.offline).toBe(true));
  expect(status().status.ada?.live).toBe(true);
  // YouTube's can't be asked: they are neither known nor waited for.
  expect(status().check.unchecked).toEqual(['bob']);
  site.line = 'fine';
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect(status().check).toMatchObject({ offline: false, unchecked: [] }));

  // Whoever gets an answer before the minute is over has everybody looked up.
  site.line = 'dead';
  await watch(['ada', '@eve', 'bob', 'cleo']);
  await vi.waitFor(() => expect(status().check.offline).toBe(true));
  site.line = 'fine';
  await checkLiveNow('ada');
  await vi.waitFor(() => expect(status().check).toMatchObject({ offline: false, unchecked: [] }));

  // Streams play on while the sites' lists alone are out of reach.
  site.line = 'dead';
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect(status().check.offline).toBe(true));
  site.asked = 0;
  for (let playlist = 0; playlist < 10; playlist += 1) {
    noteAnswer();
    await new Promise(setImmediate);
  }
  expect(site.asked).toBeLessThanOrEqual(1);
});

test('what the last run knew counts for five minutes, and as remembered', async () => {
  const folder = process.env.STROVIA_USER_DATA ?? '';
  site.live.add('ada');
  const before = await startWith(['ada', 'bob']);
  before.startLiveChecks();
  await vi.waitFor(() => expect(before.status().check.ready).toBe(true));
  before.saveLiveMemoryAtQuit();
  await vi.waitFor(() => readFile(join(folder, 'live-memory.json')));

  const startAgain = async (minutes: number) => {
    vi.resetModules();
    vi.setSystemTime(Date.UTC(2027, 0, 1, 12, minutes));
    const run = await startWith(['ada']);
    await run.loadLiveMemory();
    latest = run;
    return run.status();
  };
  let latest = before;
  const soon = await startAgain(4);
  expect(soon.status).toMatchObject({ ada: { live: true } });
  expect(soon.check).toMatchObject({
    ready: false,
    stale: ['ada'],
    unchecked: [],
    lastCategory: { ada: 'Chess' },
    lastAvatar: { 'twitch:ada': 'https://pictures.test/ada' },
  });
  expect((await startAgain(6)).status).toEqual({});
  expect((await startAgain(-1)).status).toEqual({});

  // Not every site tells when a channel was last live.
  site.live.clear();
  await startAgain(600);
  latest.startLiveChecks();
  const { lastLiveAt } = before.status().status.ada ?? {};
  await vi.waitFor(() => expect(latest.status().status.ada).toMatchObject({ live: false, lastLiveAt }));
});

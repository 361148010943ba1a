/*
 * Runs the whole application against a local site with six streams and checks that one press cuts
 * them all on the right frames. The film shows a number in its frames, so a finished clip can be
 * compared with the number that its stream had at the wanted time. The steps build on each other:
 * leftovers are laid out before the start, the recordings must be long enough before the first
 * capture, and the quit comes last because nothing can be asked of the page after it.
 */
import { existsSync } from 'node:fs';
import { mkdir, readdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import type { CaptureResult } from '../src/shared/live/capture.ts';
import { filmedNumbers, sharedFilm } from './live-site/film.ts';
import { type LiveSite, startLiveSite } from './live-site/live-site.ts';
import { type Broadcast, numberAt } from './live-site/playlists.ts';
import { freshUserData, type Strovia, startStrovia } from './strovia.ts';

/**
 * Sites are noted here as soon as they start, so that they are closed even when a test fails
 * halfway.
 */
const sites: LiveSite[] = [];
afterAll(async () => {
  for (const site of sites) await site.close();
});

type Captured = Extract<CaptureResult, { ok: true }>;
const FPS = 30;

/** Strovia with these streamers in its list. */
async function startWith(site: LiveSite, channels: readonly string[], userData: string): Promise<Strovia> {
  const started = await startStrovia({
    userData,
    env: { ...site.env, STROVIA_SIGN_IN: 'luna', STROVIA_LIVE_STATUS: 'on' },
  });
  await started.page.evaluate(async (names) => {
    const streamers = names.map((name) => {
      return {
        id: `id-${name}`,
        platform: 'twitch' as const,
        channel: name,
        name: name.toUpperCase(),
        favourite: false,
      };
    });
    // Only the list of streamers is replaced; the rest of the accounts stays as the application
    // has it.
    await strovia.saveAccounts({ ...(await strovia.getAccounts()), streamers });
  }, channels);
  return started;
}

test('six streams side by side are clipped at once, each on the frame that was asked for', async () => {
  const userData = await freshUserData();
  const site = await startLiveSite(userData);
  sites.push(site);
  const [film, fragmented] = await Promise.all([sharedFilm(), sharedFilm({ fragmented: true })]);
  const channels = ['ada', 'bob', 'cleo', 'dan', 'eve', 'finn'];
  const onAir = new Map<string, Broadcast>();
  for (const [index, name] of channels.entries()) {
    // Each clock runs 350 ms further ahead than the one before: bob's by 350, finn's by 1750. The
    // cuts below have to make up for that.
    const changes = { late: 300 * index, clockAhead: 350 * index };
    onAir.set(name, site.goLive(name, { '720p30': index % 2 ? fragmented : film }, changes));
  }
  // A run that was killed has left half a clip and its recordings.
  const captures = join(userData, 'captures');
  await mkdir(join(userData, 'buffer', '1'), { recursive: true });
  await mkdir(join(captures, '.strovia-half'), { recursive: true });
  await writeFile(join(captures, 'mine.mp4'), '');

  const { page, stop } = await startWith(site, channels, userData);
  // Both leftovers must be gone once the application is up, while a file that is not its own
  // stays.
  expect(await readdir(captures)).toEqual(['mine.mp4']);
  expect(existsSync(join(userData, 'buffer'))).toBe(false);
  await expect
    .poll(() => page.evaluate(async () => (await strovia.liveStatus()).status['id-ada']))
    .toMatchObject({ live: true, avatarUrl: 'https://pictures.test/ada.png', category: 'Just Chatting' });

  const ids = await page.evaluate(
    (names) =>
      Promise.all(
        names.map(async (name) => {
          const opened = await strovia.openStream(`id-${name}`);
          return opened.ok ? opened.id : opened.reason;
        }),
      ),
    channels,
  );
  const recorded = () =>
    page.evaluate(async (all) => Object.values(await strovia.bufferStatus(all)).map(({ ranges }) => ranges), ids);
  // A stream without a recording yet has no range and keeps the wait going. A clip of 20 seconds
  // that ends 4.3 seconds before the newest moment needs over 24 seconds of recording.
  await expect
    .poll(async () => (await recorded()).every(([range]) => range && range.end - range.start > 28_000))
    .toBe(true);

  const [first] = (await recorded())[0] ?? [];
  const end = (first?.end ?? 0) - 4321;
  const capture = (some: readonly string[], seconds: number) =>
    page.evaluate(
      ([all, length, to, wanted]) => {
        // The shift follows the place among all six streams, not among the wanted ones, so a
        // capture of bob alone still ends 350 ms later.
        const cuts = wanted.map((id) => ({ end: to + 350 * all.indexOf(id), soundShift: 0 }));
        return strovia.capture([...wanted], length, Date.now(), cuts);
      },
      [ids, seconds, end, some] as const,
    );
  const checkFrames = async ({ files }: Captured, seconds: number) => {
    for (const { path, sessionId } of files) {
      const index = ids.indexOf(sessionId);
      const shown = await filmedNumbers(path);
      // The number expected first is that of the clip's start by the stream's own clock, with one
      // frame of leeway. For 20 seconds, 599 to 603 frames will do.
      const from = numberAt(end + 350 * index - seconds * 1000, onAir.get(channels[index] ?? '') as Broadcast);
      expect([from, from + 1]).toContain(shown[0]);
      expect(shown.length - seconds * FPS).toBeLessThanOrEqual(3);
      expect(shown.length).toBeGreaterThanOrEqual(seconds * FPS - 1);
    }
  };

  const all = (await capture(ids, 20)) as Captured;
  expect(all.files).toHaveLength(6);
  await checkFrames(all, 20);
  const clips = await page.evaluate(async () => (await strovia.getClips()).clips);
  expect(clips.map(({ id }) => id)).toEqual(all.files.map(({ clipId }) => clipId));
  expect(clips.map(({ streamerId }) => streamerId)).toEqual(channels.map((name) => `id-${name}`));
  // One press gives all its clips the same captureId.
  expect(new Set(clips.map(({ captureId }) => captureId)).size).toBe(1);
  // Bob's cut ends at end + 350 and begins 20,000 ms earlier, which is end - 19,650.
  expect(clips[1]?.source).toMatchObject({
    platform: 'twitch',
    url: 'https://www.twitch.tv/bob',
    liveAt: end - 19_650,
  });

  // A tile that is closed right after the press, and a quit right after another one, cost no clip.
  const closed = capture([ids[0] ?? ''], 5);
  // The capture has not been awaited yet, so the stream closes while its clip is still due.
  await page.evaluate((id) => strovia.closeStream(id), ids[0] ?? '');
  await checkFrames((await closed) as Captured, 5);
  const before = new Set(await readdir(captures));
  // The quit can take the page away before this call answers; without the catch, that rejection
  // would go unhandled.
  void capture([ids[1] ?? ''], 15).catch(() => {});
  await page.waitForTimeout(20);
  expect(await stop()).toBe(0);
  // Exactly one new entry may be there, so a half-finished folder beside the clip would fail the
  // test too.
  const [last = '', ...more] = (await readdir(captures)).filter((name) => !before.has(name));
  expect(more).toEqual([]);
  expect(last).toMatch(/^BOB \d{4}-\d\d-\d\d \d\d-\d\d-\d\d\.mp4$/);
  expect((await filmedNumbers(join(captures, last))).length).toBeGreaterThanOrEqual(15 * FPS - 1);
  expect(existsSync(join(userData, 'buffer'))).toBe(false);
});

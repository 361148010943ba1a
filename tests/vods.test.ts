/*
 * Saves clips through the app's own calls, without its screens, and checks the files by their
 * frames and their sound. A link is opened for an id, the id is captured up to an end time, and
 * the numbers in the clip's pictures have to match the time that was asked for. One test carries
 * its state throughout: expired addresses, a growing broadcast, an outage, then a quit and a
 * restart on the same user data.
 */
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import { VodIdSchema, VodKeySchema } from '../src/shared/links/vod-ids.ts';
import { filmedNumbers, heardTicks } from './live-site/film.ts';
import { freshUserData, startStrovia } from './strovia.ts';
import { MINUTE, sharedVodFilm } from './vod-site/vod-film.ts';
import { startVodSite, type VodSite } from './vod-site/vod-site.ts';

let site: VodSite;
afterAll(() => site.close());

const FPS = 30;

async function openVod(page: Page, link: string) {
  const answer = await page.evaluate((text) => strovia.resolveLink(text), link);
  if (!answer.ok || answer.action !== 'vod') throw new Error(`${link}: ${JSON.stringify(answer)}`);
  return answer.vodId;
}

/**
 * Takes the end and the length, so a clip that ends at 7327.35 and lasts 12 begins at 7315.35. The
 * values are passed as arguments because the function runs in the page, where it can't reach this
 * file's variables.
 */
const capture = (page: Page, vodId: string, end: number, seconds: number) =>
  page.evaluate(([id, to, length]) => strovia.captureVod(id, to, length), [
    VodIdSchema.parse(vodId),
    end,
    seconds,
  ] as const);

/** The clip has exactly the marked frames, and its sound in step. */
async function expectClip(path: string, from: number, seconds: number) {
  const numbers = await filmedNumbers(path);
  const first = Math.floor((from % MINUTE) * FPS + 0.001);
  expect(numbers[0]).toBe(first);
  expect(Math.abs(numbers.length - seconds * FPS)).toBeLessThanOrEqual(2);
  // In the middle of every second of the film a tick is heard.
  const tick = (1.5 - ((first / FPS) % 1)) % 1;
  // From 7315.35 the first frame is 1660, a third of a second past a whole one, so the tick is due
  // 0.17 seconds in. A clip without ticks counts as 9 and fails.
  expect(Math.abs(((await heardTicks(path))[0] ?? 9) - tick)).toBeLessThan(0.08);
}

test('clips of VODs begin with the frame that was seen, in whatever form and state the site has them', async () => {
  const userData = await freshUserData();
  site = await startVodSite(userData);
  const films = [await sharedVodFilm()];
  const twitch = (id: number) => `https://www.twitch.tv/videos/${id}`;
  const youtube = (id: string) => `https://www.youtube.com/watch?v=${id.repeat(11)}`;
  site.add(twitch(1), { films, facts: { uploader: 'Luna' } });
  site.add(youtube('a'), { films, form: 'apart' });
  site.add(youtube('b'), { films, form: 'pieces' });
  site.add(youtube('c'), { films, form: 'files', seconds: MINUTE });
  const growing = site.add(twitch(2), { films, growing: true, seconds: 600 });
  site.add(twitch(3), { films, picky: true });
  site.add(twitch(4), { films, refusal: '[twitch:vod] 4: Private video' });
  const { page, stop } = await startStrovia({ userData, env: { ...site.env, STROVIA_SIGN_IN: 'luna' } });

  const vod = await openVod(page, 'look: twitch.tv/videos/1?t=1h2m3s');
  expect(await page.evaluate((id) => strovia.vodInfo(id), vod)).toMatchObject({
    key: 'twitch:1',
    start: 3723,
    fps: FPS,
  });
  const clip = await capture(page, vod, 7327.35, 12);
  expect(clip).toMatchObject({ ok: true, seconds: 12, clipId: expect.any(String) });
  if (clip.ok) await expectClip(clip.path, 7315.35, 12);
  // 7315.35 to 7327.35 lies in segment 731, from 7310, and 732, up to 7330, and nothing else may
  // be loaded. The splice empties the list for later checks.
  expect(site.asked.splice(0)).toEqual(['180/together/index.m3u8', '180/together/731.ts', '180/together/732.ts']);
  const [saved] = await page.evaluate(async () => (await strovia.getClips()).clips);
  expect(saved).toMatchObject({ streamerName: 'Luna', source: { platform: 'twitch', url: twitch(1), at: 7315.35 } });

  // The site's addresses expire between two clips, and those of its files too.
  for (const [link, end] of [
    [youtube('a'), 10_845],
    [youtube('b'), 10_845],
    [youtube('c'), 45],
    [twitch(3), 10_845],
  ] as const) {
    const opened = await openVod(page, link);
    // Comes between opening and capturing, so the capture meets addresses that no longer work and
    // has to get new ones.
    site.expire();
    const other = await capture(page, opened, end, 7.5);
    expect(other, link).toMatchObject({ ok: true });
    if (other.ok) await expectClip(other.path, end - 7.5, 7.5);
  }

  // What was broadcast since the link was opened can be clipped.
  const newest = await openVod(page, twitch(2));
  growing.seconds = 900;
  const late = await capture(page, newest, 895, 5);
  expect(late).toMatchObject({ ok: true });
  if (late.ok) await expectClip(late.path, 890, 5);
  // The broadcast has reached 900 seconds, so 890 to 895 exists although the link was opened at
  // 600, and 945 to 950 doesn't.
  expect(await capture(page, newest, 950, 5)).toEqual({ ok: false, reason: 'no-footage' });
  expect(await page.evaluate((text) => strovia.resolveLink(text), twitch(4))).toMatchObject({ reason: 'private' });

  // Whoever has no connection hears so before they wonder.
  site.isReachable = false;
  const pressed = performance.now();
  const cutOff = { ok: false, reason: 'failed', failure: 'connection' };
  expect(await capture(page, vod, 3000, 12)).toEqual(cutOff);
  // Also ends past the 900 seconds, but with the site out of reach the connection is named, not
  // the footage.
  expect(await capture(page, newest, 920, 5)).toEqual(cutOff);
  expect(performance.now() - pressed).toBeLessThan(30_000);
  site.isReachable = true;

  const mark = (start: number, end: number, title: string) => ({ start, end, title, picture: null, clipId: null });
  // The second mark has the same edges as the capture below; after the restart it holds that
  // clip's id, and its title has become the clip's note.
  const moments = [mark(1, 5, 'that one'), mark(600.1, 605.4, 'this one')];
  await page.evaluate(([key, marks]) => strovia.rememberVodMoments(key, marks), [
    VodKeySchema.parse('twitch:1'),
    moments,
  ] as const);

  // What is saved stays so also where the page that asked for it never hears of it.
  const last = await capture(page, vod, 605.4, 605.4 - 600.1);
  // A quit waits for a clip, but not for one that doesn't come.
  const before = await readdir(join(userData, 'captures'));
  site.line = { rate: 0.1, latency: 0 };
  // Reaches from 440 to 500, so its first segment is 44. At 12.5 bytes per ms a full chunk takes
  // over five seconds, and the quit comes while it loads.
  void capture(page, vod, 500, 60).catch(() => {});
  await expect.poll(() => site.asked.includes('180/together/44.ts')).toBe(true);
  expect(await stop()).toBe(0);
  expect(await readdir(join(userData, 'captures'))).toEqual(before);

  site.line = { rate: 0, latency: 0 };
  const again = await startStrovia({ userData, env: { ...site.env, STROVIA_SIGN_IN: 'luna' } });
  expect(await again.page.evaluate((key) => strovia.vodMoments(key), VodKeySchema.parse('twitch:1'))).toEqual([
    moments[0],
    { ...moments[1], title: '', clipId: last.ok && last.clipId },
  ]);
  const { clips } = await again.page.evaluate(() => strovia.getClips());
  expect(clips.at(-1)).toMatchObject({ note: 'this one' });
});

import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { FILM_SECONDS, filmedNumbers, sharedFilm } from './live-site/film.ts';
import { startLiveSite } from './live-site/live-site.ts';
import { shownNumbers } from './live-site/shown-numbers.ts';
import { freshUserData, startStrovia } from './strovia.ts';

const CHANNELS = ['luna', 'mirko', 'tessa', 'gregor', 'kira', 'noor'];
const PICTURES = FILM_SECONDS * 30;

/** The Viewer, with six streamers on air who are a group. */
async function openViewer() {
  const site = await startLiveSite(await freshUserData());
  const film = await sharedFilm();
  for (const [place, channel] of CHANNELS.entries()) site.goLive(channel, { '180p30': film }, { late: place * 900 });
  const env = { ...site.env, STROVIA_SIGN_IN: 'ana', STROVIA_LIVE_STATUS: 'on' };
  const { page } = await startStrovia({ env });
  const streamers = CHANNELS.map((channel) => {
    return { id: channel, platform: 'twitch' as const, channel, name: channel, favourite: false };
  });
  const watchGroups = [{ id: 'all', name: 'Everybody', streamerIds: CHANNELS }];
  await page.evaluate(async (lists) => strovia.saveAccounts({ ...(await strovia.getAccounts()), ...lists }), {
    streamers,
    watchGroups,
  });
  await page.reload();
  await page.getByRole('link', { name: 'Viewer' }).click();
  return { page, site };
}

const playing = (page: Page) => page.locator('article[data-phase="playing"]');

/** How many pictures lie between the first and the last, on a film that begins anew at its end. */
function apart(numbers: readonly number[]): number {
  const [first = 0] = numbers;
  const steps = numbers.map((number) => ((number - first + 1.5 * PICTURES) % PICTURES) - PICTURES / 2);
  return Math.max(...steps) - Math.min(...steps);
}

test('six streams show one moment, one press keeps it, and they are there again after the Editor', async () => {
  const { page, site } = await openViewer();
  await page.getByRole('button', { name: 'Everybody' }).click();
  await expect.poll(() => playing(page).count()).toBe(CHANNELS.length);
  await expect.poll(async () => apart(await shownNumbers(page))).toBeLessThanOrEqual(2);

  await page.getByRole('slider', { name: 'Clip length' }).press('Home');
  await page.getByRole('button', { name: 'Clip all 6 POVs', disabled: false }).waitFor();
  const seen = await shownNumbers(page, 'Clip all 6 POVs');
  await page.getByRole('button', { name: 'Add note' }).click();
  await page.keyboard.type('He jumped');
  await page.keyboard.press('Enter');
  const { clips } = await page.evaluate(() => strovia.getClips());
  expect(clips.map(({ streamerId, note }) => [streamerId, note])).toEqual(CHANNELS.map((id) => [id, 'He jumped']));
  const ends = await Promise.all(clips.map(async ({ path }) => (await filmedNumbers(path)).at(-1) ?? -1));
  for (const [place, end] of ends.entries()) expect(apart([end, seen[place] ?? -1])).toBeLessThanOrEqual(3);

  const opened = () => site.asked.filter((request) => request.endsWith('/luna/master.m3u8')).length;
  const before = opened();
  await page.getByRole('button', { name: "Edit luna's POV" }).click();
  const corner = page.getByRole('region', { name: 'luna, picture in picture' });
  await corner.waitFor();
  await page.locator('.top .sv-main:enabled').waitFor();
  await corner.hover();
  await corner.getByRole('button', { name: 'Back to the Viewer' }).click();
  await expect.poll(() => playing(page).count()).toBe(CHANNELS.length);
  expect(opened()).toBe(before);
});

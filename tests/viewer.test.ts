import { rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { filmedNumbers, sharedFilm } from './live-site/film.ts';
import { ON_AIR, openViewer } from './live-site/open-viewer.ts';
import { apart, shownNumbers } from './live-site/shown-numbers.ts';

declare global {
  interface Window {
    /** A stream stood still for so long that Strovia opens it again by itself, as on a busy machine. */
    hasStreamStood: boolean;
  }
}

/** Looks after the streams that are open now, also while another screen is shown. */
function watchStreams() {
  window.hasStreamStood = false;
  const videos = document.querySelectorAll<HTMLVideoElement>('[data-phase="playing"] video');
  const seen = [...videos].map((video) => ({ video, place: -1, at: performance.now() }));
  setInterval(() => {
    const now = performance.now();
    for (const stream of seen) {
      if (stream.video.currentTime === stream.place) window.hasStreamStood ||= now - stream.at > 5000;
      else Object.assign(stream, { place: stream.video.currentTime, at: now });
    }
  }, 500);
}

const playing = (page: Page) => page.locator('article[data-phase="playing"]');

test('six streams show one moment, one press keeps it, and they are there again after the Editor', async () => {
  const qualities = { '180p30': await sharedFilm() };
  const { page, site, userData } = await openViewer(qualities, ['otto']);
  site.goLive('otto', qualities);
  await page.getByRole('button', { name: 'Everybody: Watch all 6' }).click();
  await expect.poll(() => playing(page).count()).toBe(ON_AIR.length);
  await expect.poll(async () => apart(await shownNumbers(page))).toBeLessThanOrEqual(2);

  await page.getByRole('slider', { name: 'Clip length' }).press('Home');
  await page.getByRole('button', { name: 'Clip all 6 POVs', disabled: false }).waitFor();
  const seen = await shownNumbers(page, 'Clip all 6 POVs');
  await page.getByRole('button', { name: 'Add note' }).click();
  await page.keyboard.type('He jumped');
  await page.keyboard.press('Enter');
  const library = () => page.evaluate(() => strovia.getClips());
  await expect
    .poll(async () => (await library()).clips.map(({ streamerId, note }) => [streamerId, note]))
    .toEqual(ON_AIR.map((id) => [id, 'He jumped']));
  const { clips } = await library();
  const ends = await Promise.all(clips.map(async ({ path }) => (await filmedNumbers(path)).at(-1) ?? -1));
  for (const [place, end] of ends.entries()) expect(apart([end, seen[place] ?? -1])).toBeLessThanOrEqual(6);

  const opened = () => site.asked.filter((request) => request.endsWith('/master.m3u8')).length;
  const before = opened();
  await page.evaluate(watchStreams);
  await page.getByRole('button', { name: "Edit luna's POV" }).click();
  const corner = page.getByRole('region', { name: 'luna, picture in picture' });
  await corner.waitFor();
  await page.locator('.top .sv-main:enabled').waitFor();
  const [player, panel] = [await corner.boundingBox(), await page.getByRole('region', { name: 'Media' }).boundingBox()];
  expect(player && panel && player.x + player.width < panel.x + panel.width).toBe(true);
  expect(player && panel && player.y + player.height < panel.y + panel.height).toBe(true);
  await page.getByRole('link', { name: /^Queue/ }).click();
  await page.getByRole('heading', { name: 'Queue' }).waitFor();
  await corner.hover();
  await corner.getByRole('button', { name: 'Back to the Viewer' }).click();
  await expect.poll(() => playing(page).count()).toBe(ON_AIR.length);
  const hasStreamStood = () => page.evaluate(() => window.hasStreamStood);
  if (!(await hasStreamStood())) expect(opened()).toBe(before);

  // A slip of the mouse costs no recording. On a busy machine what nobody watches may give way, but not each time.
  const slip = async () => {
    const before = opened();
    await page.getByRole('button', { name: 'Watch otto' }).click();
    await expect.poll(() => playing(page).count()).toBe(1);
    await page.getByRole('button', { name: 'Everybody: Watch all 6' }).click();
    await expect.poll(() => playing(page).count()).toBe(ON_AIR.length);
    return opened() - before;
  };
  let lost = await slip();
  for (let left = 2; lost > 1 && left > 0 && (await hasStreamStood()); left -= 1) lost = await slip();
  expect(lost).toBeLessThanOrEqual(1);

  // A length that was recorded long ago: one that has only just been reached can be a picture short again.
  await page.getByRole('slider', { name: 'Clip length' }).press('Home');
  await page.getByRole('button', { name: 'Clip all 6 POVs', disabled: false }).waitFor();
  const pressClip = (name: string) => page.getByRole('button', { name: `Clip ${name}`, disabled: false }).click();
  for (const name of ['mirko', 'tessa']) await pressClip(name);
  await expect.poll(() => page.getByRole('button', { name: 'Edit clip' }).count()).toBe(2);

  const ownWindow = page.context().waitForEvent('page');
  await page.getByRole('button', { name: 'Pop out luna' }).press('Enter');
  await (await ownWindow).locator('video').waitFor();
  const captures = join(userData, 'captures');
  await rm(captures, { recursive: true });
  await writeFile(captures, 'no folder');
  await pressClip('kira');
  await page.getByRole('link', { name: /^Queue/ }).click();
  await page.getByRole('heading', { name: 'Queue' }).waitFor();
  await page.getByText("Couldn't save the clip").waitFor();
  expect(await corner.count()).toBe(0);
  await (await ownWindow).evaluate(() => window.close());
  await corner.waitFor();
});

test('a clip that is pressed while its picture jumps to the moment of another ends with what was seen', async () => {
  const qualities = { '180p30': await sharedFilm() };
  const { page, site } = await openViewer(qualities, ['otto']);
  site.goLive('otto', qualities, { late: 6000 });
  await page.getByRole('button', { name: 'Watch luna' }).click();
  await page.getByRole('slider', { name: 'Clip length' }).press('Home');
  const clip = page.getByRole('button', { name: 'Clip luna', disabled: false });

  /**
   * Presses Clip, perhaps in the midst of the next jump, and answers which place the picture showed, in ms. On a busy
   * machine that was seen a while before.
   */
  const press = (jumps: boolean) =>
    page.evaluate(async (waits) => {
      const video = document.querySelector<HTMLVideoElement>('[aria-label="luna"] video:last-child');
      let seen = { place: (video?.currentTime ?? 0) * 1000, at: performance.now() };
      const look = setInterval(() => {
        if (video && !video.seeking) seen = { place: video.currentTime * 1000, at: performance.now() };
      }, 5);
      if (waits) await new Promise((jumping) => video?.addEventListener('seeking', jumping, { once: true }));
      const before = performance.now() - seen.at;
      document.querySelector<HTMLElement>('[aria-label="Clip luna"]')?.click();
      clearInterval(look);
      return { place: seen.place, before };
    }, jumps);
  const begins = () =>
    page.evaluate(async () => (await strovia.getClips()).clips.map(({ source }) => source?.liveAt ?? 0));
  await clip.waitFor();
  const first = await press(false);
  await expect.poll(async () => (await begins()).length).toBe(1);
  await clip.waitFor();
  const second = press(true);
  await page.getByRole('button', { name: 'Watch otto' }).hover();
  await page.getByRole('button', { name: 'Open otto alongside' }).click();
  await expect.poll(async () => (await begins()).length).toBe(2);
  const [one = 0, other = 0] = (await begins()).toSorted();
  const { place, before } = await second;
  const off = other - one - (place - first.place);
  expect(off).toBeGreaterThan(-100 - first.before);
  expect(off).toBeLessThan(100 + before);
});

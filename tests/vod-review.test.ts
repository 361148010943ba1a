import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { Highlight } from '../src/shared/highlights/highlight.ts';
import { type HighlightsKey, VodKeySchema } from '../src/shared/links/vod-ids.ts';
import { defaultSettings } from '../src/shared/settings/app-settings.ts';
import type { VodInfo } from '../src/shared/vods/vod-info.ts';
import { openInterface } from './interface.ts';

const info: VodInfo = {
  key: VodKeySchema.parse('youtube:aaaaaaaaaaa'),
  title: 'All night long',
  duration: 3600,
  growing: false,
  uploader: 'Luna',
  platform: 'youtube',
  playback: { kind: 'split', video: '/none.mp4', audio: '/none.mp4' },
  start: 0,
  fps: 30,
  previews: null,
};
const at = (time: number, start: number): Highlight => ({ time, level: 'likely', start, end: start + 30 });
/** Two of them begin at the same second. */
const highlights = [at(610, 600), at(620, 600), at(1800, 1790)];

async function openVod() {
  const opened = await openInterface(
    {
      getSettings: { ...defaultSettings('/videos', true, true), afterClip: 'open-editor' },
      vodInfo: info,
      vodDetails: { chapters: [], muted: [], clips: null, heat: [] },
      vodComments: [],
      vodMoments: [],
      vodHighlights: { phase: 'done', hours: null, highlights },
      vodCaptions: null,
      vodPictures: [],
      vodFilmWanted: [],
      vodStrip: null,
      vodClipUsual: null,
      newProject: null,
    },
    '#/viewer?vod=one',
  );
  await rows(opened.page).first().waitFor();
  return opened;
}

const rows = (page: Page) => page.getByRole('list', { name: 'Highlights' }).getByRole('listitem');
const panel = (page: Page) => page.getByRole('region', { name: 'Highlight' });

const tags = (page: Page) => page.locator('.sv-hl-tags > button');
const tip = (page: Page) => page.locator('.sv-time-tip > b');

test('each highlight has one tag on the seek bar, and shows there whatever row has the focus', async () => {
  const { page, push } = await openVod();
  const more = { phase: 'done' as const, hours: null, highlights: [at(110, 100), ...highlights] };
  await push('onVodHighlights', { key: info.key as string as HighlightsKey, state: more });
  await expect.poll(() => rows(page).count()).toBe(4);
  expect(await tags(page).count()).toBe(4);

  await rows(page).first().getByRole('button').first().focus();
  await page.getByRole('slider', { name: 'Seek' }).hover();
  await expect.poll(() => tip(page).textContent()).toBe('30:00');
  await tags(page).last().hover();
  await expect.poll(() => tip(page).textContent()).toBe('29:50');
});

test('after a clip that was moved away from its highlight the next one opens, and it can be taken back', async () => {
  const { page } = await openVod();
  await rows(page).first().getByRole('button').first().click();
  const clip = panel(page).getByRole('button', { name: /^Clip / });
  for (let step = 0; step < 10; step += 1) await page.keyboard.press('ArrowRight');
  await page.keyboard.press('o');
  for (let step = 0; step < 3; step += 1) await page.keyboard.press('ArrowLeft');
  await page.keyboard.press('i');
  await clip.filter({ hasText: '15s' }).click();
  await panel(page).getByText('2 of 3').waitFor();
  await page.keyboard.press('ControlOrMeta+z');
  await panel(page).getByText('1 of 3').waitFor();
  await clip.filter({ hasText: '15s' }).waitFor();
});

test('what was not saved is said also where the Editor opens with the rest', async () => {
  const { page } = await openVod();
  const mark = page.getByRole('button', { name: 'Clip 30s' });
  await mark.click();
  for (let step = 0; step < 20; step += 1) await page.keyboard.press('ArrowRight');
  await mark.click();
  await page.evaluate(() => {
    const captureVod: typeof strovia.captureVod = async (_, end, seconds) =>
      end > 60 ? { ok: false, reason: 'failed' } : { ok: true, path: '/clip.mp4', seconds };
    Object.assign(strovia, { captureVod });
  });
  await page.getByRole('button', { name: 'Save 2 clips' }).click();
  await page.locator('.sv-toast-anywhere').getByText("1 clip didn't save and is still marked").waitFor();
});

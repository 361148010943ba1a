import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { startAccountService } from '../service/server.ts';
import { HEARING, placeModels } from './hearing/spoken.ts';
import { freshUserData, startStrovia } from './strovia.ts';
import { sharedSpokenFilm } from './vod-site/spoken-film.ts';
import { startVodSite } from './vod-site/vod-site.ts';

const LINK = 'https://www.twitch.tv/videos/1';

/** Pastes the link on Home, as the user would. */
async function pasteLink(page: Page) {
  await page.getByRole('button', { name: /Paste a link|Open the copied link/ }).waitFor();
  await page.evaluate((text) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/plain', text);
    document.body.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  }, LINK);
}

const rows = (page: Page) => page.getByRole('list', { name: 'Highlights' }).getByRole('listitem');
const panel = (page: Page) => page.getByRole('region', { name: 'Highlight' });

/** How much of the seek bar lies behind the sweep, at each picture until there is none. */
const watchSweep = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<number[]>((seen) => {
        const places: number[] = [];
        const look = () => {
          const sweep = document.querySelector<HTMLElement>('.sv-sweep > span');
          if (sweep) places.push(new DOMMatrix(getComputedStyle(sweep).transform).m41 / sweep.offsetWidth);
          if (sweep || !places.length) requestAnimationFrame(look);
          else seen(places);
        };
        look();
      }),
  );

/** Notes how many tags drop onto the seek bar at once. */
const countNewTags = (page: Page) =>
  page.evaluate(() => {
    const { dataset } = document.body;
    const look = () => {
      const fresh = document.querySelectorAll('.sv-hl-tags > [data-fresh]').length;
      dataset.newTags = `${Math.max(fresh, Number(dataset.newTags ?? 0))}`;
    };
    const options = { subtree: true, childList: true, attributeFilter: ['data-fresh'] };
    new MutationObserver(look).observe(document.body, options);
  });

test('highlights are found, looked through, clipped and passed over beside the VOD', async () => {
  const userData = await freshUserData();
  const [site, service] = await Promise.all([startVodSite(userData), startAccountService(await freshUserData())]);
  onTestFinished(async () => {
    await Promise.all([site.close(), service.stop()]);
  });
  await writeFile(join(await placeModels(userData), 'said'), 'now we will see what the people want there');
  site.add(LINK, { films: [await sharedSpokenFilm()], seconds: 200, pictured: false, facts: { uploader: 'Luna' } });
  const told: object[] = [];
  service.script['PUT /v1/highlights/twitch:1/not-a-clip'] = async (request) => {
    told.push((await request.json()) as object);
  };
  const env = {
    ...site.env,
    STROVIA_API_URL: service.address,
    STROVIA_ACCESS_PUBLIC_KEY: service.accessKey,
    STROVIA_TELEMETRY: 'on',
    STROVIA_RELAY: service.address,
    STROVIA_SIGN_IN: 'luna',
    STROVIA_WHISPER: HEARING,
  };
  const { page, stop } = await startStrovia({ userData, env });
  await pasteLink(page);
  await page.getByText('3m VOD').waitFor();
  const sweep = watchSweep(page);
  await countNewTags(page);
  await page.getByRole('button', { name: 'Find highlights' }).click();
  await page.getByRole('button', { name: 'Finding highlights' }).waitFor();
  await rows(page).first().waitFor();
  expect(await rows(page).count()).toBe(3);
  const places = await sweep;
  expect(places).toEqual(places.toSorted((one, other) => one - other));
  expect(places.at(-1)).toBeCloseTo(1);
  await expect.poll(() => rows(page).locator('img').count()).toBe(3);
  await expect.poll(() => page.locator('body').getAttribute('data-new-tags')).toBe('3');
  expect(await page.locator('.sv-hl-tags > button').count()).toBe(3);

  // The first one, three seconds longer and in the user's words.
  await rows(page)
    .first()
    .getByRole('button', { name: /^Top pick/ })
    .click();
  const clip = panel(page).getByRole('button', { name: /^Clip / });
  const length = Number.parseInt((await clip.textContent())?.replace(/\D/g, '') ?? '', 10);
  await page.keyboard.press('Space');
  await page.keyboard.press('ArrowLeft');
  await page.keyboard.press('i');
  await expect.poll(() => clip.textContent()).not.toContain(`${length}s`);
  const longer = await clip.textContent();
  await panel(page).getByRole('button', { name: 'Edit caption' }).click();
  await panel(page).getByRole('textbox').fill('He jumped 😀');
  for (const key of ['ControlOrMeta+a', 'ControlOrMeta+c', 'Escape']) await page.keyboard.press(key);
  await panel(page).getByRole('button', { name: 'Copy' }).click();
  await panel(page).getByRole('button', { name: 'Copied' }).waitFor();
  // All of that is there when the link is pasted again.
  await page.getByRole('link', { name: 'Strovia home' }).click();
  await pasteLink(page);
  await panel(page).getByText('He jumped 😀').waitFor();
  expect(await clip.textContent()).toBe(longer);
  await clip.dblclick();
  await panel(page).getByText('2 of 3').waitFor();
  await page.keyboard.press('ControlOrMeta+z');
  await panel(page).getByText('1 of 3').waitFor();
  expect(await clip.textContent()).toBe(longer);
  await panel(page).getByText('He jumped 😀').waitFor();
  await clip.click();
  await panel(page).getByText('2 of 3').waitFor();

  // The second one is none.
  await panel(page).getByRole('button', { name: 'Not a clip' }).click();
  await page.getByRole('button', { name: 'Other' }).click();
  await page.getByRole('textbox', { name: 'Anything else?' }).fill('Too long');
  await page.getByRole('button', { name: 'Nothing happens' }).click();
  await page.getByText('Thanks, this helps').waitFor();
  await panel(page).getByText('2 of 2').waitFor();
  await page.keyboard.press('Escape');
  expect(await rows(page).count()).toBe(2);
  await expect.poll(() => told.length).toBe(3);
  expect(told).toMatchObject([
    { reason: null, comment: null },
    { reason: 'other', comment: null },
    { reason: 'nothing', comment: 'Too long' },
  ]);

  await page.getByRole('button', { name: 'Save 1 clip' }).click();
  const clips = () => page.evaluate(async () => (await strovia.getClips()).clips);
  await expect.poll(clips).toMatchObject([{ note: 'He jumped 😀' }]);
  expect(Math.round((await clips())[0]?.seconds ?? 0)).toBe(Number.parseInt(longer?.replace(/\D/g, '') ?? '', 10));
  // Two batches may be on their way at once.
  const events = () =>
    (service.reports.usage as { batch: { event: string; timestamp: string }[] }[])
      .flatMap(({ batch }) => batch)
      .toSorted((one, other) => Date.parse(one.timestamp) - Date.parse(other.timestamp))
      .map(({ event }) => event)
      .filter((event) => event.startsWith('highlight') && event !== 'highlight_caption_asked');
  const opened = 'highlight_opened';
  const used = 'highlight_caption_used';
  const clipped = ['highlight_clipped', used];
  // Not after the end: nobody waits for what a quitting Strovia still tells.
  await expect
    .poll(events)
    .toEqual([
      ...['highlights_offer_shown', 'highlights_offer_pressed', 'highlights_shown', opened, used, used],
      ...['highlights_shown', ...clipped, opened, 'highlight_clip_undone', ...clipped, opened, opened],
    ]);
  await stop();

  const again = await startStrovia({ userData, env });
  await pasteLink(again.page);
  await expect.poll(() => rows(again.page).count()).toBe(2);
  await again.page.getByRole('button', { name: '1 removed' }).click();
  await again.page.getByRole('button', { name: 'Put back' }).click();
  await expect.poll(() => rows(again.page).count()).toBe(3);

  // An open menu has the keyboard to itself.
  const play = again.page.getByRole('button', { name: /^(Play|Pause)$/ });
  const before = await play.getAttribute('aria-label');
  await again.page.getByRole('button', { name: 'Caption style' }).click();
  const emojis = again.page.getByRole('switch', { name: 'Emojis' });
  const wasOn = await emojis.getAttribute('aria-checked');
  await emojis.press('Space');
  await expect.poll(() => emojis.getAttribute('aria-checked')).not.toBe(wasOn);
  expect(await play.getAttribute('aria-label')).toBe(before);
});

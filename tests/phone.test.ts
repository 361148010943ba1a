import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import type { Project } from '../src/shared/project/document.ts';
import { sampleText } from '../src/shared/project/samples.ts';
import { makeColourVideo } from './made-media.ts';
import { newProject } from './new-project.ts';
import { freshUserData, startStrovia } from './strovia.ts';

/** Answers every request as TikTok would for one post. */
async function standInForTiktok() {
  const itemStruct = {
    desc: 'From the post',
    author: { uniqueId: 'ana', nickname: 'Ana' },
    stats: { diggCount: 77 },
    music: { title: 'Night Drive', authorName: 'The Singer' },
  };
  const data = { __DEFAULT_SCOPE__: { 'webapp.video-detail': { itemInfo: { itemStruct } } } };
  const site = createServer((_, answer) =>
    answer.end(`<script id="__UNIVERSAL_DATA_FOR_REHYDRATION__">${JSON.stringify(data)}</script>`),
  ).listen(0, '127.0.0.1');
  onTestFinished(() => void site.close());
  await once(site, 'listening');
  return `http://127.0.0.1:${(site.address() as AddressInfo).port}`;
}

test('a clip plays inside the apps it is made for, and the settings describe its post over the same frame', async () => {
  const userData = await freshUserData();
  const env = { STROVIA_SIGN_IN: 'ana', STROVIA_OUTPUT: userData, STROVIA_TIKTOK_URL: await standInForTiktok() };
  const { page } = await startStrovia({ userData, env });
  const video = await makeColourVideo(join(userData, 'clip.mp4'), ['teal'], { seconds: 30 });
  const text = sampleText({ text: 'UNDER', x: 88, y: 65, duration: 30 });
  await newProject(page, [video], (project) => ({ ...project, texts: [text] }));
  await page.evaluate(() => location.assign('#/editor'));

  // Switching the phone on and to another app neither stops the video nor loads it anew.
  const playing = page.locator('.sv-main-piece video').first();
  await page.getByRole('button', { name: /^Play/ }).first().click();
  await expect.poll(() => playing.evaluate((element: HTMLVideoElement) => element.currentTime)).toBeGreaterThan(0.2);
  await playing.evaluate((element) => element.setAttribute('data-first', ''));
  const apps = page.getByRole('group', { name: 'Preview on TikTok, Shorts or Reels' });
  for (const app of ['Reels', 'Off', 'TikTok']) await apps.getByRole('button', { name: app }).click();
  const before = await playing.evaluate((element: HTMLVideoElement) => element.currentTime);
  await expect.poll(() => playing.evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(before);
  expect(await playing.getAttribute('data-first')).toBe('');
  await page
    .getByRole('button', { name: /^Pause/ })
    .first()
    .click();

  // The frame is where TikTok shows a tall video on an iPhone.
  const phone = await page.locator('.phone').boundingBox();
  const frame = await page.locator('.sv-frame').boundingBox();
  if (!phone || !frame) return expect.fail('There is no phone');
  expect((frame.x - phone.x) / phone.width).toBeCloseTo(-21.469 / 402, 2);
  expect(frame.width / phone.width).toBeCloseTo(444.938 / 402, 2);

  // A text under the buttons can be taken through them.
  await page.mouse.move(frame.x + 0.88 * frame.width, frame.y + 0.65 * frame.height);
  await page.mouse.down();
  await page.mouse.move(frame.x + 0.5 * frame.width, frame.y + 0.3 * frame.height, { steps: 4 });
  await page.mouse.up();
  const textNow = () => page.evaluate(async () => ((await strovia.getProject()) as Project).texts[0]?.x);
  await expect.poll(textNow).toBeLessThan(60);

  await page.evaluate(() => {
    location.hash = '#/settings';
  });
  await page.getByRole('tab', { name: 'Editor' }).click();
  const section = page.getByRole('region', { name: 'Preview overlay' });
  await expect.poll(() => section.locator('.sv-overlay-frame img').getAttribute('src')).toContain('/editor-');

  const details = () => page.evaluate(async () => (await strovia.getSettings()).overlayDetails);
  await section.getByLabel('Artist').isDisabled();
  await section.getByLabel('@handle').fill('@somebody');
  await section.getByLabel('Comments').fill('1,5x');
  await expect.poll(details).toMatchObject({ handle: '@somebody', comments: 15 });

  await section.getByRole('button', { name: "Fill from a post's link" }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('textbox').fill('tiktok.com/@ana/video/123');
  await page.keyboard.press('Enter');
  await section.getByText('Filled from the TikTok post.').waitFor();
  expect(await details()).toMatchObject({ name: 'Ana', handle: 'ana', likes: 77, comments: 15, song: 'Night Drive' });
  await section.getByLabel('Name', { exact: true }).fill(' ');
  await expect.poll(details).toMatchObject({ name: null });
  expect(await section.getByText('Filled from the TikTok post.').count()).toBe(0);
});

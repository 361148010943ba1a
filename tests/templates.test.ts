import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makeVideo } from './made-media.ts';
import { freshUserData, startStrovia, testScreen } from './strovia.ts';

const env = { STROVIA_SIGN_IN: 'ana' };

async function openEditor(page: Page) {
  await page.getByRole('link', { name: 'Editor' }).click();
  await page.locator('.sv-editor').waitFor();
}

test('a template is designed on our own video, put on a clip, and designed anew until the power fails', async () => {
  const screen = await testScreen();
  const first = await startStrovia({ env, screen });
  const { page, userData } = first;
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await openEditor(page);
  await page.getByRole('tab', { name: 'Templates' }).click();
  await button('New template').click();
  await button('With facecam').click();
  await button('Fitted').click();
  await page.getByRole('textbox', { name: 'Template name' }).fill('Arena');
  await button('Save template').click();
  await page.getByRole('button', { name: /^Apply Arena, Blur, .*9:16$/ }).waitFor();

  await page.evaluate(() => location.assign('#/'));
  const video = await makeVideo(join(await freshUserData(), 'stream.mp4'), 'testsrc2=s=320x180:r=30:d=2', {
    seconds: 2,
  });
  await page.evaluate((path) => strovia.newProject([path]), video);
  await openEditor(page);
  await page.getByRole('tab', { name: 'Templates' }).click();
  await page.getByText('Arena').click();
  await page.locator('[aria-current="true"]', { hasText: 'Arena' }).waitFor();
  const clip = await page.evaluate(() => strovia.getProject());
  expect(clip.template).toMatchObject({ withCam: false, facecam: 'with' });

  await page.locator('.sv-template').hover();
  await button('Edit template').click();
  await page.getByRole('region', { name: 'Template editor' }).waitFor();
  await expect.poll(() => button('Fitted').getAttribute('aria-pressed')).toBe('true');
  await first.kill();

  const second = await startStrovia({ env, screen, userData });
  await openEditor(second.page);
  await second.page.locator('.sv-media-row', { hasText: 'stream.mp4' }).waitFor();
  expect(await second.page.getByRole('region', { name: 'Template editor' }).count()).toBe(0);
});

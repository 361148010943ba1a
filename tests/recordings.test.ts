import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { APP_INFO, openInterface } from './interface.ts';

const recording = { telemetry: true, recordingsHost: 'https://recordings.test', recordingsKey: 'key' };
const switchAnalytics = (page: Page) => page.getByRole('switch', { name: 'Anonymous usage analytics' }).click();

test('a recording holds neither what is typed nor the names of files, and follows the switch', async () => {
  const { page, asked } = await openInterface({ appInfo: { ...APP_INFO, ...recording } }, '#/settings');
  const sent: string[] = [];
  await page.route('https://recordings.test/**', (route) => {
    sent.push(route.request().postData() ?? '');
    return route.fulfill({ headers: { 'access-control-allow-origin': '*' } });
  });
  await expect.poll(async () => (await asked('reportView')).length).toBe(1);
  await page.evaluate(() => document.querySelector('main')?.append('Saved in /home/ada/Videos/clip.mp4'));
  await page.getByRole('button', { name: 'Send feedback' }).click();
  await page.getByRole('textbox', { name: 'Send feedback' }).pressSequentially('between us');
  await page.keyboard.press('Escape');
  await switchAnalytics(page);
  await expect.poll(() => sent.length).toBe(1);
  const holds = (text: string) => sent[0]?.includes(text);
  expect(['Saved in ****', 'ada/Videos', 'clip.mp4', 'between us'].filter(holds)).toEqual(['Saved in ****']);

  const [[view, session]] = (await asked('reportView')) as [[string, string]];
  expect(view).toBe('settings');
  expect(holds(session)).toBe(true);
  await switchAnalytics(page);
  await expect.poll(async () => (await asked('reportView')).length).toBe(2);
  expect((await asked('reportView'))[1]?.[1]).not.toBe(session);
});

test('nothing is recorded where the build sends no reports', async () => {
  const appInfo = { ...APP_INFO, ...recording, telemetry: false };
  const { page, asked } = await openInterface({ appInfo }, '#/settings');
  await page.getByRole('navigation').waitFor();
  await switchAnalytics(page);
  expect(await asked('reportView')).toEqual([]);
});

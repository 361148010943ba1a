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
  const holds = (text: string) => sent.some((part) => part.includes(text));
  const views = async () => (await asked('reportView')) as [view: string, session: string][];
  const [[view, session] = expect.fail('Nothing is recorded')] = await views();
  expect(view).toBe('settings');
  await expect.poll(() => holds(session)).toBe(true);

  await switchAnalytics(page);
  await expect.poll(async () => (await views()).length).toBe(2);
  const [, [, next] = expect.fail('Nothing is recorded any more')] = await views();
  expect(next).not.toBe(session);
  await switchAnalytics(page);
  await expect.poll(() => holds(next)).toBe(true);
  expect(['Saved in ****', 'ada/Videos', 'clip.mp4', 'between us'].filter(holds)).toEqual(['Saved in ****']);
});

test('nothing is recorded where the build sends no reports', async () => {
  const appInfo = { ...APP_INFO, ...recording, telemetry: false };
  const { page, asked } = await openInterface({ appInfo }, '#/settings');
  await page.getByRole('navigation').waitFor();
  await switchAnalytics(page);
  expect(await asked('reportView')).toEqual([]);
});

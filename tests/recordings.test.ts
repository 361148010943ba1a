import { expect, test } from 'vitest';
import { APP_INFO, openInterface } from './interface.ts';

const recording = { telemetry: true, recordingsHost: 'https://recordings.test', recordingsKey: 'key' };
const setAnalytics = (on: boolean) =>
  `import('/frame/stores/settings-store.ts').then(({ updateSettings }) => updateSettings({ analytics: ${on} }))`;

test('a recording holds neither what is typed nor the names of files, and follows the switch', async () => {
  const { page, asked } = await openInterface({ appInfo: { ...APP_INFO, ...recording } });
  const sent: string[] = [];
  await page.route('https://recordings.test/**', (route) => {
    sent.push(route.request().postData() ?? '');
    return route.fulfill({ headers: { 'access-control-allow-origin': '*' } });
  });
  await expect.poll(async () => (await asked('reportView')).length).toBe(1);
  await page.evaluate(() => document.querySelector('main')?.append('Saved in /home/ada/Videos/clip.mp4'));
  await page.getByRole('button', { name: 'Send feedback' }).click();
  await page.getByRole('textbox', { name: 'Send feedback' }).pressSequentially('between us');
  await page.evaluate(setAnalytics(false));
  await expect.poll(() => sent.length).toBe(1);
  const holds = (text: string) => sent[0]?.includes(text);
  expect(['Saved in ****', 'ada/Videos', 'clip.mp4', 'between us'].filter(holds)).toEqual(['Saved in ****']);

  const [[view, session]] = (await asked('reportView')) as [[string, string]];
  expect(view).toBe('home');
  expect(holds(session)).toBe(true);
  await page.evaluate(setAnalytics(true));
  await expect.poll(async () => (await asked('reportView')).length).toBe(2);
  expect((await asked('reportView'))[1]?.[1]).not.toBe(session);
});

test('nothing is recorded where the build sends no reports', async () => {
  const { page, asked } = await openInterface({ appInfo: { ...APP_INFO, ...recording, telemetry: false } });
  await page.getByRole('navigation').waitFor();
  await page.evaluate(setAnalytics(true));
  expect(await asked('reportView')).toEqual([]);
});

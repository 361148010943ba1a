import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { startAccountService } from '../service/server.ts';
import { type AccountsDocument, emptyAccounts } from '../src/shared/accounts/accounts-document.ts';
import { defaultSettings } from '../src/shared/settings/app-settings.ts';
import { openInterface, SIGNED_IN } from './interface.ts';
import { startStrovia } from './strovia.ts';
import { usersBrowser } from './users-browser.ts';

type Press = (page: Page, name: string | RegExp) => Promise<void>;

const withMouse: Press = (page, name) => page.getByRole('button', { name }).click();

/** Walks with the Tab key until the focus stands on what has this name. */
const withKeyboard: Press = async (page, name) => {
  const wanted = page.locator(':focus').and(page.getByRole('button', { name }).or(page.getByRole('link', { name })));
  await page.getByRole('button', { name }).or(page.getByRole('link', { name })).first().waitFor();
  for (let steps = 0; !(await wanted.count()); steps += 1) {
    expect(steps, `the Tab key reaches ${name}`).toBeLessThan(40);
    await page.keyboard.press('Tab');
  }
  await page.keyboard.press('Enter');
};

test.each<[string, Press]>([
  ['the mouse', withMouse],
  ['the keyboard', withKeyboard],
])('a new user gets from the first start to Home with %s alone', async (_name, press) => {
  const service = await startAccountService(mkdtempSync(join(tmpdir(), 'service-')));
  onTestFinished(service.stop);
  const browser = await usersBrowser();
  const env = { ...browser.env, STROVIA_API_URL: service.address, STROVIA_ACCESS_PUBLIC_KEY: service.accessKey };
  const { page } = await startStrovia({ env });

  await press(page, 'Twitch');
  const login = await browser.opened();
  await login.getByLabel('Your name on Twitch').fill('Luna');
  await login.keyboard.press('Enter');
  await press(page, 'Continue');
  await press(page, 'Get started');
  await press(page, 'Add Luna to your streamers');
  await press(page, 'Next');
  await page.getByRole('heading', { name: 'Where do your clips go?' }).waitFor();
  await press(page, 'Next');
  await press(page, 'Finish');

  await page.getByRole('region', { name: 'Streamers' }).getByText('Luna').waitFor();
  expect(await page.evaluate(() => strovia.getSettings())).toMatchObject({ setupDone: true });
});

test('language, theme and accent change at once, and are there at the next start', async () => {
  const first = await startStrovia({ env: { STROVIA_SIGN_IN: 'luna' } });
  const look = (page: Page) =>
    page.evaluate(() => {
      const { lang, dataset, style } = document.documentElement;
      return [lang, dataset.palette, style.getPropertyValue('--brand')];
    });
  await first.page.getByRole('link', { name: 'Settings' }).click();
  await first.page.getByRole('radio', { name: 'Onyx' }).click();
  await first.page.getByRole('radio', { name: 'Pink' }).click();
  await first.page.getByRole('combobox', { name: /^Language/ }).click();
  await first.page.getByRole('option', { name: 'Deutsch' }).click();
  await first.page.getByRole('radio', { name: 'Rosa' }).waitFor();
  const changed = await look(first.page);
  expect(changed).toEqual(['de', 'mono-pills', expect.stringMatching(/^#/)]);
  await first.stop();

  const { page } = await startStrovia({ userData: first.userData, env: { STROVIA_SIGN_IN: 'luna' } });
  await page.getByRole('region', { name: 'Streamer' }).waitFor();
  expect(await look(page)).toEqual(changed);
});

test('who comes in by another login can link Twitch, whose follows are then imported in one go', async () => {
  const channels = ['Mirko', 'Tessa'].map((name, place) => {
    return { channel: name.toLowerCase(), name, followedAt: null, avatarUrl: null, followers: place };
  });
  const { page, asked, push } = await openInterface({
    getSettings: { ...defaultSettings('/videos', true, true), setupDone: false },
    getAccounts: emptyAccounts(),
    signInStatus: { ...SIGNED_IN, provider: 'google', logins: ['google'] },
    twitchStatus: { state: 'signed-out' },
    twitchFollows: { ok: true, channels },
    signInLink: SIGNED_IN,
  });
  await withMouse(page, 'Get started');
  await withMouse(page, 'Link Twitch');
  expect(await asked('signInLink')).toEqual([['twitch']]);
  await push('onTwitchStatus', { state: 'signed-in', login: 'ada', viaSignIn: true });
  await page.getByRole('heading', { name: 'Who do you clip?' }).waitFor();
  await withMouse(page, /Select all/);
  await expect.poll(() => asked('saveAccounts')).toHaveLength(1);
  const [[saved]] = (await asked('saveAccounts')) as [[AccountsDocument]];
  expect(saved.streamers.map(({ name }) => name)).toEqual(['Tessa', 'Mirko']);
});

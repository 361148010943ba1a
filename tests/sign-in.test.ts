import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { beforeAll, expect, onTestFinished, test } from 'vitest';
import { startAccountService } from '../service/server.ts';
import { startStandInBus } from '../src/platform/desktop/stand-in-bus.ts';
import { startStandInKeyring } from '../src/platform/desktop/stand-in-keyring.ts';
import { startStrovia } from './strovia.ts';
import { usersBrowser } from './users-browser.ts';

beforeAll(async () => {
  const bus = await startStandInBus();
  const stopKeyring = startStandInKeyring();
  return async () => {
    await stopKeyring();
    await bus.stop();
  };
});

const status = (page: Page) => page.evaluate(() => strovia.signInStatus());
const signedIn = (page: Page, name: string) =>
  expect.poll(() => status(page)).toMatchObject({ state: 'signed-in', user: { name } });
const channels = (page: Page) =>
  page.evaluate(async () => (await strovia.getAccounts()).streamers.map(({ channel }) => channel));

test('a user signs in through the browser, stays signed in without the service, and leaves nothing to the next', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'service-'));
  const service = await startAccountService(folder);
  const browser = await usersBrowser();
  const env = { ...browser.env, STROVIA_API_URL: service.address, STROVIA_ACCESS_PUBLIC_KEY: service.accessKey };

  const first = await startStrovia({ env });
  expect(await status(first.page)).toEqual({ state: 'signed-out' });
  expect(await first.page.evaluate(() => strovia.signIn('kick'))).toEqual({ state: 'waiting', provider: 'kick' });
  const page = await browser.opened();
  await page.getByLabel('Your name on Kick').fill('Ana');
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
  await page.getByText("You're signed in to Strovia.").waitFor();
  await signedIn(first.page, 'Ana');
  expect(await first.page.evaluate(() => strovia.signInUsername(' @ana_clips '))).toMatchObject({
    user: { username: 'ana_clips' },
    logins: ['kick'],
  });
  await first.page.evaluate(async () => {
    const accounts = await strovia.getAccounts();
    const streamer = { id: 's', platform: 'twitch' as const, channel: 'luna', name: 'Luna', favourite: true };
    await strovia.saveAccounts({ ...accounts, streamers: [streamer] });
  });
  await first.stop();
  await service.stop();

  const { userData } = first;
  const offline = await startStrovia({ env, userData });
  expect(await status(offline.page)).toMatchObject({ state: 'signed-in', user: { username: 'ana_clips' } });
  expect(await channels(offline.page)).toEqual(['luna']);
  await offline.stop();

  const again = await startAccountService(folder);
  onTestFinished(again.stop);
  const second = await startStrovia({ env: { ...env, STROVIA_API_URL: again.address }, userData });
  const tokens: (string | null)[] = [];
  again.script['GET /api/auth/list-accounts'] = ({ headers }) => {
    tokens.push(headers.get('authorization'));
    return undefined;
  };
  const sessionOf = async (token = '') =>
    (await fetch(`${again.address}/api/auth/get-session`, { headers: { authorization: token } })).json();

  expect(await second.page.evaluate(() => strovia.signIn('twitch'))).toMatchObject({ switchingTo: 'twitch' });
  const login = await browser.opened();
  await login.getByLabel('Your name on Twitch').fill('Ben');
  await login.keyboard.press('Enter');
  await signedIn(second.page, 'Ben');
  expect(await channels(second.page)).toEqual([]);
  await expect.poll(() => tokens.length).toBeGreaterThan(0);
  const token = tokens.at(-1) ?? undefined;
  expect(await sessionOf(token)).toMatchObject({ user: { name: 'Ben' } });

  await second.page.evaluate(() => strovia.signOut());
  expect(await sessionOf(token)).toBeNull();
  await second.stop();
  expect(await status((await startStrovia({ env, userData })).page)).toEqual({ state: 'signed-out' });
});

test('work on the screens behind the sign-in begins there', async () => {
  const { page } = await startStrovia({ env: { STROVIA_SIGN_IN: 'ana' } });
  const seen = await page.evaluate(async () => ({
    status: await strovia.signInStatus(),
    settings: await strovia.updateSettings({ theme: 'mono' }),
  }));
  expect(seen).toMatchObject({
    status: { state: 'signed-in', user: { username: 'ana' } },
    settings: { setupDone: true, theme: 'mono' },
  });
});

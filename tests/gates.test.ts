import { expect, test } from 'vitest';
import { defaultSettings } from '../src/shared/settings/app-settings.ts';
import { openInterface, SIGNED_IN } from './interface.ts';

test('a required update stands before everything, until it is no longer required', async () => {
  const { page, push } = await openInterface();
  await page.getByRole('navigation').waitFor();
  await push('onUpdate', { state: 'downloading', version: '2.0.0', required: true, percent: 0 });
  const progress = page.getByRole('progressbar', { name: 'Downloading the update' });
  expect(await progress.getAttribute('aria-valuenow')).toBe('0');
  await push('onUpdate', { state: 'ready', version: '2.0.0', required: true });
  expect(await page.getByRole('status').innerText()).toBe('Restarting…');
  expect(await progress.getAttribute('aria-valuenow')).toBe('100');
  await push('onUpdate', { state: 'downloading', version: '2.0.0', required: false, percent: 10 });
  await page.getByRole('navigation').waitFor();
});

test('a new user chooses a username, in the form that people type it', async () => {
  const user = { ...SIGNED_IN.user, username: null };
  const { page, push, asked } = await openInterface({
    signInStatus: { ...SIGNED_IN, user },
    getSettings: defaultSettings('/videos', false, false),
    signInUsernameSuggestion: 'ada_1',
    signInUsername: SIGNED_IN,
  });
  const name = page.getByRole('textbox', { name: 'Username' });
  const go = page.getByRole('button', { name: 'Continue' });
  await expect.poll(() => name.inputValue()).toBe('ada_1');
  await name.fill('S_tro_via');
  expect(await go.isDisabled()).toBe(true);
  await page.getByText('kept for Strovia’s own team').waitFor();
  await name.fill(' @ada_lovelace ');
  await name.press('Enter');
  expect(await asked('signInUsername')).toEqual([['ada_lovelace']]);
  await push('onSignIn', SIGNED_IN);
  await name.waitFor({ state: 'detached' });
});

import { expect, test } from 'vitest';
import { openInterface, SIGNED_IN } from './interface.ts';

test('the search shows what it finds in all tabs, until one of them is opened', async () => {
  const { page } = await openInterface({}, '#/settings');
  const rows = () => page.locator('.sv-setting b:visible').allInnerTexts();
  const search = page.getByRole('searchbox', { name: 'Search all settings' });
  await search.fill('privacy');
  await expect.poll(rows).toEqual(['Anonymous usage analytics', 'Crash reports']);
  await search.fill('Konto');
  await page.getByText('No setting matches “Konto”').waitFor();
  await search.fill('discord');
  await expect.poll(rows).toContain('Logins');

  const tab = (name: string) => page.getByRole('tab', { name });
  await tab('Account').click();
  expect(await search.inputValue()).toBe('');
  await expect.poll(rows).toEqual(['@ada', 'Logins', 'Delete account']);
  await page.keyboard.press('ArrowLeft');
  expect(await tab('General').getAttribute('aria-selected')).toBe('true');
  await page.keyboard.press('End');
  await page.keyboard.press('ArrowLeft');
  await expect.poll(rows).toEqual(['Default preview layout']);
});

test('a colour shows everywhere while it is dragged, and is kept when it is let go', async () => {
  const { page, asked } = await openInterface({}, '#/settings');
  const brand = () => page.evaluate(() => document.documentElement.style.getPropertyValue('--brand'));
  await page.getByRole('button', { name: 'Custom' }).click();
  const hue = await page.getByRole('dialog').getByText('Hue').boundingBox();
  const before = await brand();
  await page.mouse.move((hue?.x ?? 0) + 40, (hue?.y ?? 0) + 30);
  await page.mouse.down();
  await page.mouse.move((hue?.x ?? 0) + 140, (hue?.y ?? 0) + 30, { steps: 5 });
  await expect.poll(brand).not.toBe(before);
  expect(await asked('updateSettings')).toEqual([]);
  await page.mouse.up();
  await expect.poll(() => asked('updateSettings')).toEqual([[{ accent: await brand() }]]);
});

test('what follows a clip is picked in words, and found by other words', async () => {
  const { page, asked } = await openInterface({}, '#/settings');
  await page.getByRole('searchbox').fill('toast');
  const pick = async (setting: string, option: string) => {
    await page.getByRole('combobox', { name: setting }).click();
    await page.getByRole('option', { name: option }).click();
  };
  await pick('Hide saved clip notice after', 'Never (keep visible)');
  await page.getByRole('tab', { name: 'Capture' }).click();
  await pick('Default capture length', '1 minute');
  await page.getByText('Keep streams in sync').click();
  await expect
    .poll(() => asked('updateSettings'))
    .toEqual([[{ clipReceiptSeconds: 0 }], [{ captureSeconds: 60 }], [{ syncStreams: false }]]);
});

test('an account is deleted once its name is typed, and stays when the service is out of reach', async () => {
  const { page, asked, push } = await openInterface(
    { signInDeleteAccount: { ok: false, reason: 'connection' } },
    '#/settings',
  );
  await page.getByRole('tab', { name: 'Account' }).click();
  await page.getByRole('button', { name: 'Delete' }).click();
  const confirm = page.getByRole('button', { name: 'Delete account' });
  await page.keyboard.type('ad');
  expect(await confirm.isDisabled()).toBe(true);
  await page.keyboard.press('Enter');
  await page.getByRole('textbox').fill(' @ADA ');
  await confirm.click();
  await page.getByRole('alert').waitFor();
  expect(await asked('signInDeleteAccount')).toHaveLength(1);

  await push('onSignIn', { ...SIGNED_IN, error: 'That login is elsewhere.', linkConflict: 'kick' });
  await page.keyboard.press('Escape');
  await page.getByText('That login is elsewhere.').waitFor();
  await page.getByRole('button', { name: 'Move Kick here' }).click();
  expect(await asked('signInTransfer')).toEqual([['kick']]);
});

test('the support code is copied and shown for a while, and a report that fails says so', async () => {
  const { page, asked } = await openInterface({ copyText: undefined }, '#/settings');
  const copy = page.getByRole('button', { name: 'Copy support code' });
  await copy.click();
  await page.getByRole('alert').getByText("Couldn't send this.").waitFor();
  await page.evaluate(() => {
    Object.assign(strovia, { supportReport: async () => ({ code: 'SV-1A2B3C', summary: 'Strovia' }) });
  });
  await copy.click();
  await page.getByRole('button', { name: 'SV-1A2B3C' }).waitFor();
  expect(await page.getByRole('alert').count()).toBe(0);
  expect(await asked('copyText')).toEqual([['SV-1A2B3C\nStrovia']]);
});

test('a key that another action has is taken over only when the user says so', async () => {
  const { page, asked } = await openInterface({}, '#/settings');
  await page.getByRole('tab', { name: 'Shortcuts' }).click();
  const add = page.getByRole('button', { name: 'Add a key to Split at the playhead' });
  await add.click();
  await page.keyboard.press('Escape');
  await add.click();
  await page.keyboard.press('d');
  await page.getByRole('alert').getByText('D is the key for “Duplicate”.').waitFor();
  expect(await asked('updateSettings')).toEqual([]);
  await page.getByRole('button', { name: 'Use it here' }).click();
  await page.getByRole('button', { name: 'Split at the playhead: D. Change' }).waitFor();
  expect(await asked('updateSettings')).toEqual([[{ shortcuts: { split: ['Ctrl+B', 'S', 'D'] } }]]);
  expect(await page.getByRole('button', { name: 'Duplicate: D. Change' }).count()).toBe(0);
});

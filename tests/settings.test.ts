import { expect, test } from 'vitest';
import type { SpeechModelStates } from '../src/shared/captions/speech-models.ts';
import type { MachineInfo } from '../src/shared/system/machine-info.ts';
import { APP_INFO, openInterface, SIGNED_IN } from './interface.ts';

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
  await expect.poll(rows).toEqual(['Default preview layout', 'Speech-to-text model']);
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

const MACHINE: MachineInfo = {
  ...{ platform: 'linux', osName: 'Linux', totalMemoryBytes: 2 ** 34, gpuVendors: ['nvidia'], gpuDevices: [] },
  ...{ avx2: true, cpuThreads: 8, defaultOutputFolder: '/videos' },
};

test('a speech model becomes the setting once it is downloaded, and until then the row says which one is used', async () => {
  const missing = { state: 'missing' } as const;
  const states: SpeechModelStates = { 'tiny.en': missing, 'small.en': { state: 'ready' }, 'large-v3-turbo': missing };
  const answers = {
    systemInfo: MACHINE,
    modelsStatus: states,
    downloadModel: undefined,
    cancelModelDownload: undefined,
  };
  const { page, asked, push } = await openInterface(answers, '#/settings');
  await page.getByRole('tab', { name: 'Editor' }).click();
  await page.getByText("Recommended · still using Balanced until it's downloaded").waitFor();
  await page.getByRole('combobox', { name: 'Speech-to-text model' }).click();
  await page.getByRole('option', { name: 'Fast' }).click();
  await page.getByText("32 MB · about 1 s per minute of video · still using Balanced until it's downloaded").waitFor();
  await page.getByRole('button', { name: 'Download (32 MB)' }).click();

  await push('onModels', { ...states, 'tiny.en': { state: 'downloading', received: 8, total: 32 } });
  await page.getByRole('progressbar', { name: 'Downloading Fast' }).waitFor();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await push('onModels', { ...states, 'tiny.en': { state: 'failed', reason: 'disk-full' } });
  await page.getByRole('alert').getByText('Download failed. ').waitFor();
  await page.getByRole('button', { name: 'Retry' }).click();
  expect([await asked('downloadModel'), await asked('cancelModelDownload')]).toEqual([
    [['tiny.en'], ['tiny.en']],
    [['tiny.en']],
  ]);
  expect(await asked('updateSettings')).toEqual([]);

  await push('onModels', { ...states, 'tiny.en': { state: 'ready' } });
  await page.getByText('Downloaded', { exact: true }).waitFor();
  await expect.poll(() => asked('updateSettings')).toEqual([[{ transcriptionModel: 'tiny.en' }]]);
});

test('whoever is let in without an account connects Twitch by a code, whose page opens only on the web', async () => {
  const { page, asked, push } = await openInterface(
    {
      ...{ appInfo: { ...APP_INFO, signInRequired: false }, signInStatus: { state: 'signed-out' } },
      ...{ twitchStatus: { state: 'signed-out' }, twitchCancel: undefined },
    },
    '#/settings',
  );
  await page.getByRole('tab', { name: 'Account' }).click();
  await page.getByRole('button', { name: 'Connect Twitch' }).click();
  expect(await asked('twitchConnect')).toHaveLength(1);
  const waiting = { state: 'waiting', userCode: 'ABCD', verificationUri: 'https://twitch.test/activate' } as const;
  await push('onTwitchStatus', waiting);
  expect(await page.getByRole('link', { name: 'Open Twitch' }).getAttribute('href')).toBe(waiting.verificationUri);
  await push('onTwitchStatus', { ...waiting, verificationUri: 'javascript:alert(1)' });
  await expect.poll(() => page.getByRole('link', { name: 'Open Twitch' }).count()).toBe(0);
  await page.getByRole('button', { name: 'Cancel' }).click();
  await push('onTwitchStatus', { state: 'signed-in', login: 'ada', viaSignIn: false });
  await page.getByText('Twitch · connected as ada').waitFor();
  await page.getByRole('button', { name: 'Disconnect' }).click();
  expect([await asked('twitchCancel'), await asked('twitchDisconnect')]).toEqual([[[]], [[]]]);
});

test('a Twitch login that was linked here leads to whom its user follows', async () => {
  const { page, push } = await openInterface(
    {
      ...{ signInStatus: { ...SIGNED_IN, logins: ['kick'] }, twitchStatus: { state: 'signed-out' } },
      getAccounts: { version: 1, streamers: [], socials: [], groups: [], watchGroups: [] } as never,
    },
    '#/settings',
  );
  await page.getByRole('tab', { name: 'Account' }).click();
  await push('onSignIn', { ...SIGNED_IN, logins: ['kick'], linking: 'twitch' });
  await page.getByText('Continue in your browser').waitFor();
  await push('onSignIn', { ...SIGNED_IN, logins: ['kick', 'twitch'] });
  await push('onTwitchStatus', { state: 'signed-in', login: 'ada', viaSignIn: true });
  await page.getByRole('dialog', { name: 'Manage streamers' }).waitFor();
  await page.keyboard.press('Escape');
  await expect.poll(() => page.getByRole('dialog').count()).toBe(0);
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

import { expect, test } from 'vitest';
import { type AccountsDocument, emptyAccounts } from '../src/shared/accounts/accounts-document.ts';
import { sampleClip, sampleProject } from '../src/shared/project/samples.ts';
import { defaultSettings } from '../src/shared/settings/app-settings.ts';
import { sampleTemplate } from '../src/shared/templates/samples.ts';
import { openInterface } from './interface.ts';

const project = sampleProject({ name: 'The clutch', streamerId: 'marlow', video: [sampleClip()] });
const template = sampleTemplate({ id: 'bold', name: 'Bold' });
const group = { name: null, streamerIds: [], templateId: null, namePattern: '{clip}', fileNumber: 0 };
const accounts: AccountsDocument = {
  ...emptyAccounts(),
  streamers: [{ id: 'marlow', platform: 'twitch', channel: 'marlow', name: 'Marlow', favourite: false }],
  groups: [
    { ...group, id: 'plain', streamerIds: ['marlow'] },
    { ...group, id: 'bold', templateId: 'bold', namePattern: '{streamer} {N}', fileNumber: 6 },
    { ...group, id: 'other' },
  ],
  socials: ['plain', 'bold', 'other'].map((name) => ({ id: name, platform: 'tiktok', handle: name, groupId: name })),
};

async function openEditor(given: AccountsDocument, nameBeforeRender = false) {
  const jobId = '00000000-0000-4000-8000-000000000001';
  const opened = await openInterface(
    {
      getProject: project,
      saveProject: project,
      missingMedia: [],
      getAccounts: given,
      saveAccounts: given,
      listTemplates: { version: 1, templates: [template] },
      renderStill: 'data:image/gif;base64,R0lGODlhAQABAAAAACw=',
      stopRenderStills: undefined,
      addToQueue: jobId,
      getSettings: { ...defaultSettings('/videos', true, true), nameBeforeRender },
    },
    '#/editor',
  );
  const button = opened.page.locator('.top .sv-main:enabled');
  await button.waitFor();
  return { ...opened, button, dialog: opened.page.getByRole('dialog') };
}

async function openDialog(nameBeforeRender: boolean) {
  const opened = await openEditor(accounts, nameBeforeRender);
  await opened.page.keyboard.press('Control+e');
  return opened;
}

test('the accounts of the streamer are ticked, and each look is one render with its own names', async () => {
  const { page, dialog, asked } = await openDialog(true);
  const ticked = () => dialog.getByRole('checkbox', { checked: true }).count();
  expect(await ticked()).toBe(1);
  await dialog.getByText("Not what's on screen: Bold").click();
  await expect.poll(ticked).toBe(2);
  expect(await dialog.getByLabel('File name for @bold').inputValue()).toBe('Marlow 7');
  await dialog.getByLabel('File name for @plain').fill(`🎉${'x'.repeat(600)}`);
  await page.keyboard.press('Enter');

  await expect.poll(async () => (await asked('addToQueue')).length).toBe(2);
  const requests = await asked('addToQueue');
  expect(requests.map(([, groupIds, , names]) => [groupIds, names])).toEqual([
    [['plain'], [{ groupId: 'plain', name: 'x'.repeat(500) }]],
    [['bold'], [{ groupId: 'bold', name: 'Marlow 7' }]],
  ]);
  await expect.poll(async () => (await asked('saveAccounts')).length).toBe(1);
  const [[saved]] = (await asked('saveAccounts')) as [[AccountsDocument]];
  expect(saved.groups.map(({ fileNumber }) => fileNumber)).toEqual([0, 7, 0]);
});

test('a file that is asked for while another one is still drawn has the next number', async () => {
  const { page, dialog } = await openDialog(true);
  await page.evaluate(() => {
    Object.assign(strovia, { saveAccounts: async (saved: unknown) => saved, addToQueue: () => new Promise(() => {}) });
  });
  for (const name of ['Marlow 7', 'Marlow 8']) {
    await dialog.getByText("Not what's on screen: Bold").click();
    expect(await dialog.getByLabel('File name for @bold').inputValue()).toBe(name);
    await dialog.getByRole('button', { name: 'Render 2' }).click();
    await page.keyboard.press('Control+e');
  }
});

test('nothing is rendered without a place to go, and the last choice comes back for other clips', async () => {
  const { page, dialog, asked } = await openDialog(false);
  await dialog.getByRole('checkbox').first().uncheck();
  expect(await dialog.getByRole('button', { name: 'Render' }).isDisabled()).toBe(true);
  await dialog.getByRole('checkbox').last().check();
  await dialog.getByRole('button', { name: 'Render' }).click();
  await expect.poll(async () => (await asked('addToQueue')).length).toBe(1);
  expect(await page.evaluate(() => localStorage.getItem('strovia.editor.renderGroups'))).toBe('["other"]');
});

test('a double click and a key that is held down ask for one render', async () => {
  const withAccounts = await openEditor(accounts);
  await withAccounts.button.dblclick();
  await withAccounts.dialog.waitFor();
  expect(await withAccounts.dialog.count()).toBe(1);
  await withAccounts.page.mouse.click(5, 5);
  await withAccounts.dialog.waitFor({ state: 'detached' });

  const { page, button, asked } = await openEditor(emptyAccounts());
  await button.dblclick();
  await page.keyboard.down('Control');
  for (let repeats = 0; repeats < 4; repeats += 1) await page.keyboard.down('e');
  await expect.poll(() => asked('addToQueue')).toHaveLength(2);
  // Each press shows at once what it renders.
  expect(await page.getByRole('article').count()).toBe(2);
});

test('a render that is asked for before the clip is there comes with it', async () => {
  const { page, button, asked } = await openEditor(emptyAccounts());
  await page.evaluate(() => {
    const { getProject } = strovia;
    const afterKey = async () => {
      await new Promise((go) => addEventListener('keyup', go, { once: true }));
      return getProject();
    };
    Object.assign(strovia, { getProject: afterKey });
    location.hash = '#/';
  });
  await button.waitFor({ state: 'detached' });
  await page.getByRole('link', { name: 'Editor' }).click();
  await page.locator('.top .sv-main:disabled').waitFor();
  await page.keyboard.press('Control+e');
  await expect.poll(() => asked('addToQueue')).toHaveLength(1);
});

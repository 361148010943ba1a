import { expect, onTestFinished, test } from 'vitest';
import { startLiveSite } from './live-site/live-site.ts';
import { freshUserData, startStrovia } from './strovia.ts';

test('streamers and social accounts come, change and go, and come back when that was a mistake', async () => {
  const site = await startLiveSite(await freshUserData());
  onTestFinished(site.close);
  const { page } = await startStrovia({ env: { ...site.env, STROVIA_SIGN_IN: 'luna' } });
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  // A dialog that fades away is no part of the roles any more, but its texts are still there.
  const platform = (name: string) => page.getByRole('group', { name: 'Platform' }).getByText(name, { exact: true });
  const stored = () => page.evaluate(() => strovia.getAccounts());

  await button('Manage streamers').click();
  const search = page.getByRole('searchbox');
  for (const typed of ['Maximum', 'https://kick.com/nina']) {
    await search.fill(typed);
    await search.press('Enter');
    await expect.poll(() => search.inputValue()).toBe('');
  }
  await search.fill('https://www.twitch.tv/videos/1');
  await page.getByText("That's a video or clip link.").waitFor();
  await search.fill('nin');
  await expect.poll(() => page.getByRole('checkbox').count()).toBe(1);
  await button('Done').click();

  await page.getByRole('link', { name: 'Manage socials' }).click();
  await button('Add account').click();
  await button('Add').click();
  await page.getByRole('alert').getByText('Choose a platform').waitFor();
  await platform('TikTok').click();
  await page.keyboard.type('@luna.clips');
  await button('{n}').click();
  await button('Add').click();
  await button(/^Link an account/).click();
  await platform('Instagram').click();
  await page.keyboard.press('Enter');
  await button('Instagram @luna.clips').waitFor();
  const linked = await stored();
  expect(linked).toMatchObject({
    streamers: [{ channel: 'maximum' }, { platform: 'kick', channel: 'nina' }],
    groups: [{ streamerIds: linked.streamers.map(({ id }) => id), namePattern: '{clip}{n}' }],
    socials: [{ platform: 'tiktok' }, { platform: 'instagram', handle: 'luna.clips' }],
  });

  for (const site of ['TikTok', 'Instagram']) {
    await button(`${site} @luna.clips`).click();
    await button('Remove').click();
  }
  await expect.poll(async () => (await stored()).groups).toEqual([]);
  await button('Undo').waitFor();
  await page.keyboard.press('ControlOrMeta+z');
  await expect.poll(async () => (await stored()).groups).toEqual(linked.groups);

  await page.getByRole('link', { name: 'Strovia home' }).click();
  await button('Manage streamers').click();
  const nina = page.getByRole('checkbox', { name: /nina/ });
  await nina.uncheck();
  await expect.poll(async () => (await stored()).streamers.length).toBe(1);
  await nina.check();
  await expect.poll(async () => (await stored()).groups).toEqual(linked.groups);
});

test('a template is designed on the way through the dialog of a social account, which keeps what was typed', async () => {
  const { page } = await startStrovia({ env: { STROVIA_SIGN_IN: 'luna' } });
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const template = page.getByRole('dialog').getByRole('combobox', { name: /^Template/ });
  const designNew = async () => {
    await template.click();
    await page.getByRole('option').last().click();
    await page.getByRole('region', { name: 'Template editor' }).waitFor();
  };
  await page.getByRole('link', { name: 'Manage socials' }).click();
  await button('Add account').click();
  await page.getByRole('group', { name: 'Platform' }).getByText('TikTok', { exact: true }).click();
  await page.keyboard.type('luna.clips');
  await page.getByLabel('File names').fill('{clip} by luna');

  await designNew();
  await page.getByRole('textbox', { name: 'Template name' }).fill('Arena');
  await button('Save template').click();
  await expect.poll(() => template.textContent()).toBe('9:16Arena');
  await designNew();
  await button('Cancel').click();
  await expect.poll(() => template.textContent()).toBe('9:16Arena');

  await button('Add').click();
  await button('TikTok @luna.clips').waitFor();
  const [{ groups }, { templates }] = await page.evaluate(() =>
    Promise.all([strovia.getAccounts(), strovia.listTemplates()]),
  );
  expect(templates).toHaveLength(1);
  expect(groups).toMatchObject([{ templateId: templates[0]?.id, namePattern: '{clip} by luna' }]);
});

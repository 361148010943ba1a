import { expect, onTestFinished, test } from 'vitest';
import { sharedFilm } from './live-site/film.ts';
import { startLiveSite } from './live-site/live-site.ts';
import { freshUserData, startStrovia } from './strovia.ts';

test('who has nobody yet finds a streamer by half a name, and watches them with one press', async () => {
  const site = await startLiveSite(await freshUserData());
  onTestFinished(site.close);
  const film = await sharedFilm();
  site.goLive('mirkoplays', { '180p30': film }, { viewers: 87 });
  site.goLive('luna', { '180p30': film }, { viewers: 4321 });
  const { page } = await startStrovia({ env: { ...site.env, STROVIA_SIGN_IN: 'ana', STROVIA_LIVE_STATUS: 'on' } });

  await page.getByRole('button', { name: 'Manage streamers' }).click();
  for (const half of ['mirk', 'lun']) {
    await page.keyboard.type(half);
    await page.keyboard.press('Enter');
    await expect.poll(() => page.getByRole('searchbox').inputValue()).toBe('');
  }
  await page.keyboard.press('Escape');
  const listed = () => page.getByRole('region', { name: 'Streamers' }).locator('li b').allInnerTexts();
  await page.getByRole('heading', { name: 'Live' }).waitFor();
  await expect.poll(listed).toEqual(['luna', 'mirkoplays']);

  await page.getByRole('button', { name: 'Watch luna' }).click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Remove', exact: true }).click();
  await expect.poll(listed).toEqual(['mirkoplays']);
  await page.getByRole('button', { name: 'Undo' }).click();
  await expect.poll(listed).toEqual(['luna', 'mirkoplays']);

  await page.getByRole('button', { name: 'Watch mirkoplays' }).click();
  await page.locator('article[data-phase="playing"]').waitFor();
  expect(await page.locator('article').count()).toBe(1);
  await page.getByRole('link', { name: 'Strovia home' }).click();
  await page.getByRole('region', { name: 'mirkoplays, picture in picture' }).waitFor();
});

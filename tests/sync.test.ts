import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { startAccountService } from '../service/server.ts';
import { sampleClip, sampleMedia, sampleOverlay, sampleProject } from '../src/shared/project/samples.ts';
import { colourName, drawnFrames, ffmpeg, makeColourVideo } from './made-media.ts';
import { freshUserData, startStrovia, testScreen } from './strovia.ts';

const names = (page: Page) =>
  page.evaluate(async () => {
    const [accounts, { templates }] = await Promise.all([strovia.getAccounts(), strovia.listTemplates()]);
    const all = [...accounts.streamers, ...accounts.groups, ...templates];
    return all.map(({ name }) => name).toSorted();
  });

test('what is made on one computer is there on the others, and a computer with a setup of its own asks', async () => {
  const service = await startAccountService(await freshUserData());
  onTestFinished(service.stop);
  const screen = await testScreen();
  const files = await freshUserData();
  const env = {
    STROVIA_OUTPUT: files,
    STROVIA_API_URL: service.address,
    STROVIA_ACCESS_PUBLIC_KEY: service.accessKey,
    STROVIA_SIGN_IN: 'ana',
    STROVIA_SYNC_DELAY_MS: '100',
    STROVIA_SYNC_INTERVAL_MS: '500',
    STROVIA_STARTER_TEMPLATE: 'on',
  };
  const video = await makeColourVideo(join(files, 'clip.mp4'), ['red'], { seconds: 1 });
  const logo = join(files, 'logo.png');
  await ffmpeg('-f', 'lavfi', '-i', 'color=lime:s=40x40', '-frames:v', '1', logo);

  const one = await startStrovia({ screen, env });
  await expect.poll(() => names(one.page)).toEqual(['TikTok 9:16']);
  const design = sampleProject({
    media: [sampleMedia({ path: video }), sampleMedia({ id: 'logo', path: logo, kind: 'image', name: 'logo.png' })],
    video: [sampleClip({ duration: 1 })],
    overlays: [sampleOverlay({ mediaId: 'logo', duration: 1, w: 60 })],
  });
  await one.page.evaluate(async (project) => {
    const accounts = await strovia.getAccounts();
    const group = { templateId: null, namePattern: '{clip}', fileNumber: 0 };
    await strovia.saveAccounts({
      ...accounts,
      streamers: [{ id: 's', platform: 'twitch', channel: 'luna', name: 'Luna', favourite: true }],
      groups: [{ id: 'g', name: 'Fans', streamerIds: ['s'], ...group }],
      socials: [{ id: 'x', platform: 'x', handle: 'luna', groupId: 'g' }],
    });
    await strovia.saveTemplate(project, 'Logo');
  }, design);

  const other = await startStrovia({ screen, env });
  await expect.poll(() => names(other.page)).toEqual(['Fans', 'Logo', 'Luna', 'TikTok 9:16']);
  await other.page.evaluate((path) => strovia.newProject([path]), video);
  await other.page.getByRole('link', { name: 'Editor' }).click();
  await other.page.getByRole('tab', { name: 'Templates' }).click();
  await other.page.getByText('Logo').click();
  await other.page.locator('[aria-current="true"]', { hasText: 'Logo' }).waitFor();
  await other.page.evaluate(async () => strovia.addToQueue(await strovia.getProject(), [null], []));
  const rendered = () => other.page.evaluate(async () => (await strovia.getQueue()).jobs[0]?.outputs[0]);
  await expect.poll(rendered).toBeDefined();
  const graph = { inputs: ['-i', (await rendered()) ?? ''], filters: ['[0:v]null[vout]'] };
  expect((await drawnFrames(graph, 9, 9))[0]?.map(colourName)[40]).toBe('green');

  const away = () => new Response(null, { status: 503 });
  Object.assign(service.script, { 'GET /v1/sync': away, 'POST /v1/sync': away });
  await other.page.evaluate(async () => {
    const accounts = await strovia.getAccounts();
    const groups = accounts.groups.map((group) => ({ ...group, streamerIds: [] }));
    await strovia.saveAccounts({ ...accounts, streamers: [], groups });
  });
  await one.page.evaluate(() => strovia.updateSettings({ shortcuts: { split: ['X'] } }));
  const isOffline = () => one.page.evaluate(async () => JSON.stringify(await strovia.syncStatus()));
  await expect.poll(isOffline).toContain('"offline":true');
  for (const path of ['GET /v1/sync', 'POST /v1/sync']) delete service.script[path];
  await expect.poll(() => names(one.page)).toEqual(['Fans', 'Logo', 'TikTok 9:16']);
  const keys = () => other.page.evaluate(async () => (await strovia.getSettings()).shortcuts);
  await expect.poll(keys).toEqual({ split: ['X'] });
  await one.stop();

  const userData = await freshUserData();
  const groups = [{ id: 'own', name: 'Own' }];
  const socials = [{ id: 'own', platform: 'x', handle: 'own', groupId: 'own' }];
  await writeFile(join(userData, 'accounts.json'), JSON.stringify({ streamers: [], groups, socials, watchGroups: [] }));
  const third = await startStrovia({ screen, env, userData });
  await third.page.getByRole('dialog', { name: 'Which setup to keep?' }).waitFor();
  await third.page.getByRole('button', { name: 'Keep both' }).click();
  for (const { page } of [third, other]) {
    await expect.poll(() => names(page)).toEqual(['Fans', 'Logo', 'Own', 'TikTok 9:16']);
  }
  expect(await third.page.getByRole('dialog').count()).toBe(0);
});

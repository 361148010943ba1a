import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { emptyAccounts } from '../src/shared/accounts/accounts-document.ts';
import type { Project } from '../src/shared/project/document.ts';
import { sampleClip, sampleProject, sampleText } from '../src/shared/project/samples.ts';
import { newQueueJob, type QueueJob } from '../src/shared/queue/queue-document.ts';
import { openInterface } from './interface.ts';

const project = sampleProject({ name: 'The clutch', video: [sampleClip()] });
const id = '00000000-0000-4000-8000-000000000001';
const queue = (fields: Partial<QueueJob>) => {
  const destinations = [{ groupId: null, folder: '/videos', name: null }];
  const job = { ...newQueueJob(id, project, destinations, {}, Date.now()), ...fields };
  return { version: 1 as const, paused: false, jobs: [job] };
};
const encoding = queue({ status: 'rendering', stage: 'encode', progress: 0.42, remaining: 23 });
const done = queue({ status: 'done', progress: 1, outputs: ['/videos/The clutch.mp4'], size: 18_400_000 });

/** The Editor, after Render was pressed so many times. */
async function renderFromEditor(times = 1, fields: Partial<Project> = {}) {
  const getProject = { ...project, ...fields };
  const answers = { getProject, saveProject: getProject, missingMedia: [], getAccounts: emptyAccounts() };
  const page = await openInterface(
    { ...answers, addToQueue: id, retryRender: undefined, openFile: undefined },
    '#/editor',
  );
  const render = page.page.locator('.top .sv-main:enabled');
  for (let pressed = 0; pressed < times; pressed++) await render.click();
  return { ...page, alerts: page.page.getByRole('article') };
}

const drag = async (page: Page, by: number) => {
  const box = await page.getByRole('article').boundingBox();
  const [x, y] = [(box?.x ?? 0) + 120, (box?.y ?? 0) + 8];
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x + by, y, { steps: 5 });
  await page.waitForTimeout(150);
  await page.mouse.up();
};

test('a render that was sent to its tab comes back when it fails, and can be tried again', async () => {
  const { page, push, asked, alerts } = await renderFromEditor();
  await push('onQueue', encoding);
  await alerts.getByText('Rendering · 42%').waitFor();
  await alerts.getByText('Default folder · 23s remaining').waitFor();
  await push('onRenderProgress', { id, fields: { progress: 0.6, remaining: 12 } });
  await alerts.getByText('Rendering · 60%').waitFor();
  await alerts.getByText('Default folder · 12s remaining').waitFor();
  await page.getByRole('button', { name: 'Move to the queue' }).click();
  await alerts.waitFor({ state: 'detached' });

  await push('onQueue', queue({ status: 'failed', failure: 'disk-full' }));
  await alerts.getByText("There isn't enough free space on this drive.").waitFor();
  await alerts.getByRole('button', { name: 'Try again' }).click();
  expect(await asked('retryRender')).toEqual([[id]]);

  await push('onQueue', encoding);
  await push('onQueue', done);
  await alerts.getByText('Saved · 18.4 MB').first().waitFor();
  await alerts.getByRole('button', { name: 'Play' }).click();
  expect(await asked('openFile')).toEqual([['/videos/The clutch.mp4']]);
});

test('a render that cannot be queued says so to a user who has left the Editor', async () => {
  const { page, alerts } = await renderFromEditor(0);
  await page.evaluate(() => {
    const refuse = async () => {
      while (document.querySelector('.sv-editor-screen')) await new Promise((resolve) => setTimeout(resolve, 50));
      throw new Error('ENOSPC: no space left on device');
    };
    Object.assign(strovia, { addToQueue: refuse });
  });
  await page.locator('.top .sv-main:enabled').click();
  await page.getByRole('link', { name: 'Settings' }).click();
  await alerts.getByText("There isn't enough free space on this drive.").waitFor();
  expect(await alerts.getByRole('button', { name: 'Try again' }).count()).toBe(0);
});

test('renders are queued in the order of the presses, also when the first takes longer to draw', async () => {
  const text = sampleText();
  const { page, asked } = await renderFromEditor(0, { texts: [text] });
  await page.evaluate(() => {
    const { convertToBlob } = OffscreenCanvas.prototype;
    OffscreenCanvas.prototype.convertToBlob = async function (options) {
      await new Promise((resolve) => setTimeout(resolve, 500));
      return convertToBlob.call(this, options);
    };
  });
  await page.locator(`[data-item="${text.id}"]`).first().click();
  for (const key of ['Control+e', 'Delete', 'Control+e']) await page.keyboard.press(key);
  await expect.poll(() => asked('addToQueue')).toHaveLength(2);
  const queued = (await asked('addToQueue')) as [Project][];
  expect(queued.map(([{ texts }]) => texts.length)).toEqual([1, 0]);
});

test('a long drag throws an alert away, a short one does not', async () => {
  const { page, push, alerts } = await renderFromEditor();
  await push('onQueue', done);
  await alerts.getByText('Saved').first().waitFor();
  await drag(page, 40);
  // Where it is thrown away it goes on from there.
  expect(await alerts.evaluate((card) => card.style.translate)).toBe('');
  await drag(page, 120);
  await alerts.waitFor({ state: 'detached' });
});

test('renders that wait for captions are in the queue, and one after the other tells until it is closed what it was made without', async () => {
  const { page, alerts, push, asked } = await renderFromEditor(0);
  await page.evaluate(() => {
    const waiting = new Promise((answer) => Object.assign(window, { answer }));
    Object.assign(strovia, { autoCaptions: () => waiting, leaveCaptions: async () => {} });
  });
  await page.getByRole('tab', { name: 'Captions' }).click();
  await page.getByRole('button', { name: 'Generate' }).click();
  for (const _ of '12345') await page.keyboard.press('Control+e');
  await page.getByRole('link', { name: 'Queue' }).click();
  const waiting = page.getByRole('region', { name: 'Waiting' }).getByRole('listitem');
  await expect.poll(() => waiting.getByText('Starting…').count()).toBe(5);
  await waiting.first().getByRole('button', { name: 'Remove' }).click();
  await expect.poll(() => waiting.count()).toBe(4);

  await page.evaluate(() =>
    (window as unknown as { answer(answer: unknown): void }).answer({ ok: false, reason: 'model' }),
  );
  await expect.poll(() => asked('addToQueue')).toHaveLength(4);
  await expect.poll(() => asked('forgetUnqueued')).toHaveLength(5);
  await push('onQueue', done);
  const told = alerts.filter({ hasText: 'Saved' }).getByText("Couldn't download the speech-to-text model");
  for (const _ of '1234') {
    await expect.poll(() => told.count()).toBe(1);
    await alerts.getByRole('button', { name: 'Close' }).click();
  }
  await alerts.waitFor({ state: 'detached' });
});

test('three alerts show at most, and the others wait in the tab', async () => {
  const { push, alerts } = await renderFromEditor(4);
  await push('onQueue', encoding);
  await expect.poll(() => alerts.count()).toBe(3);
  await push('onQueue', { version: 1, paused: false, jobs: [] });
  await expect.poll(() => alerts.count()).toBe(0);
});

test('the cards lie beside every page', async () => {
  const { page, alerts } = await renderFromEditor();
  await alerts.waitFor();
  for (const hash of ['#/', '#/queue', '#/settings', '#/socials']) {
    await page.evaluate((to) => location.assign(to), hash);
    const part = page.locator(`[data-screen="${hash.slice(2) || 'home'}"] main > *`).first();
    const edge = () => part.evaluate((shown) => shown.getBoundingClientRect().right);
    await expect.poll(edge, { message: hash }).toBeLessThan((await alerts.boundingBox())?.x ?? 0);
  }
});

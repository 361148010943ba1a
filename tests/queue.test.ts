import { readdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { sampleFacecam } from '../src/shared/project/samples.ts';
import { HEARING, makeSpokenVideo, placeModels } from './hearing/spoken.ts';
import { makeVideo } from './made-media.ts';
import { newProject } from './new-project.ts';
import { freshUserData, startStrovia } from './strovia.ts';

/** The Editor on a clip of three seconds, whose renders go to a folder of their own. */
async function openEditor() {
  const folder = await freshUserData();
  const source = 'testsrc2=s=320x180:r=30:d=3';
  const video = await makeVideo(join(folder, 'the clutch.mp4'), source, { seconds: 3, tone: 400 });
  const renders = join(folder, 'renders');
  const { page } = await startStrovia({ env: { STROVIA_SIGN_IN: 'ana' } });
  await page.evaluate((outputFolder) => strovia.updateSettings({ outputFolder }), renders);
  await newProject(page, [video]);
  await open(page, '#/editor');
  await page.locator('.top .sv-main:enabled').waitFor();
  return { page, rendered: () => readdirSync(renders).toSorted() };
}

const open = (page: Page, address: string) => page.evaluate((hash) => location.assign(hash), address);

test('one key renders the clip, and its alert follows it on every screen until the file is there', async () => {
  const { page, rendered } = await openEditor();
  await page.evaluate(() => strovia.pauseQueue(true));
  await page.keyboard.press('Control+e');
  const alert = page.getByRole('article');
  await alert.getByText('Waiting').first().waitFor();
  await open(page, '#/');
  // Under the pointer it stays when the file is there.
  await alert.hover();
  await page.evaluate(() => strovia.pauseQueue(false));
  await alert.getByText('Saved').first().waitFor();
  expect(rendered()).toEqual(['the clutch.mp4']);
});

test('a render that still waited when Strovia was killed gets its captions and facecams at the next start', async () => {
  const userData = await freshUserData();
  const models = await placeModels(userData);
  const path = await makeSpokenVideo(join(userData, 'spoken.mp4'), 'welcome back');
  writeFileSync(join(models, 'mishaps'), 'hang');
  const options = { userData, env: { STROVIA_SIGN_IN: 'ana', STROVIA_WHISPER: HEARING } };
  const { page, kill } = await startStrovia(options);
  await page.evaluate(async (video) => {
    await strovia.pauseQueue(true);
    await strovia.newProject([video]);
  }, path);
  await open(page, '#/editor');
  await page.getByRole('tab', { name: 'Captions' }).click();
  await page.getByRole('button', { name: 'Generate captions' }).click();
  await page.keyboard.press('Control+e');
  await expect.poll(() => page.evaluate(() => strovia.unqueuedRenders())).toHaveLength(1);
  await open(page, '#/');
  await newProject(page, [path]);
  await kill();

  const next = await startStrovia(options);
  const queued = () => next.page.evaluate(async () => (await strovia.getQueue()).jobs.map(({ project }) => project));
  await expect.poll(queued).toEqual([
    expect.objectContaining({
      captions: [expect.objectContaining({ text: expect.stringContaining('welcome') })],
      facecamsChecked: [expect.any(String)],
    }),
  ]);
  await expect.poll(() => next.page.evaluate(() => strovia.unqueuedRenders())).toEqual([]);
});

test('renders wait in the order that the user gives them, and one that is taken out makes no file', async () => {
  const { page, rendered } = await openEditor();
  await page.evaluate(async () => {
    await strovia.pauseQueue(true);
    const project = await strovia.getProject();
    for (const name of ['one', 'two', 'three', 'four']) await strovia.addToQueue({ ...project, name }, [], []);
  });
  await open(page, '#/queue');
  const waiting = page.getByRole('region', { name: 'Waiting' }).getByRole('listitem');
  const order = () => waiting.locator('b').allTextContents();
  await expect.poll(() => waiting.locator('.sv-wait').allTextContents()).toEqual(['~1s', '~2s', '~3s', '~4s']);

  await page.getByRole('button', { name: 'Reorder four' }).press('ArrowUp');
  await expect.poll(order).toEqual(['one', 'two', 'four', 'three']);
  await page.getByRole('button', { name: 'Reorder two' }).hover();
  await page.mouse.down();
  await waiting.last().hover({ position: { x: 20, y: 50 } });
  await page.mouse.up();
  await expect.poll(order).toEqual(['one', 'four', 'three', 'two']);
  const remove = waiting.first().getByRole('button', { name: 'Remove' });
  await remove.press('Enter');
  await expect.poll(order).toEqual(['four', 'three', 'two']);
  // The keyboard is where it was, on the next one.
  await remove.and(page.locator(':focus')).waitFor();

  await page.getByRole('button', { name: 'Resume' }).click();
  const completed = page.getByRole('region', { name: 'Completed' }).locator('b');
  await expect.poll(() => completed.allTextContents()).toEqual(['two', 'three', 'four']);
  expect(rendered()).toEqual(['four.mp4', 'three.mp4', 'two.mp4']);
});

test('clips of one press stand together, and get a template that takes their facecams once the user agrees', async () => {
  const userData = await freshUserData();
  const path = await makeVideo(join(userData, 'stream.mp4'), 'testsrc2=s=320x180:r=30:d=2', { seconds: 2 });
  const ids = [1, 2, 3, 4].map((number) => `00000000-0000-4000-8000-00000000000${number}`);
  const clips = ids.map((id, place) => {
    const captureId = place < 3 ? 'one press' : 'another';
    return { id, captureId, path, streamerId: null, streamerName: 'Luna', capturedAt: 9 - place, seconds: 2 };
  });
  writeFileSync(join(userData, 'clips.json'), JSON.stringify({ version: 2, clips }));
  const { page } = await startStrovia({ userData, env: { STROVIA_SIGN_IN: 'ana' } });
  await page.evaluate(
    async ([id, cam]) => {
      const project = await strovia.openClip(id);
      if (!project || project === 'unreadable') throw new Error('The clip was not opened');
      await strovia.saveProject({ ...project, facecams: [cam] });
      const square = { ...project, settings: { ...project.settings, aspect: '1:1' as const } };
      await strovia.saveTemplate(square, 'Square', undefined, 'without');
    },
    [ids[0] ?? '', sampleFacecam()] as const,
  );
  await open(page, '#/queue');
  const rows = page.getByRole('region', { name: 'Clips' }).getByRole('listitem');
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await expect
    .poll(() => rows.evaluateAll((all) => all.map((row) => 'linked' in row.dataset)))
    .toEqual([false, true, true, false]);

  await rows.nth(1).getByRole('button', { name: 'Add a title' }).click();
  await page.keyboard.type(' The clutch ');
  await page.keyboard.press('Enter');
  await rows
    .nth(1)
    .getByText('The clutch')
    .click({ modifiers: ['Control'] });
  await rows
    .first()
    .getByRole('checkbox')
    .click({ modifiers: ['Shift'] });
  await page.getByText('2 selected').waitFor();
  await page.getByRole('combobox', { name: 'Apply template' }).click();
  await page.getByRole('option', { name: 'Square' }).click();
  await page.getByText('so the facecam on 1 clip will be removed.').waitFor();
  await button('Remove and apply').click();
  await page.getByText('Template applied to 2 clips').waitFor();

  for (const left of [3, 2]) {
    await rows.nth(2).getByRole('button', { name: 'Remove' }).click();
    await expect.poll(() => rows.count()).toBe(left);
  }
  await button('Undo').click();
  await expect.poll(() => rows.count()).toBe(4);

  await rows.nth(1).getByText('The clutch').click();
  await page.locator('.sv-editor').waitFor();
  const opened = await page.evaluate(() => strovia.getProject());
  expect(opened).toMatchObject({ note: 'The clutch', settings: { aspect: '1:1' }, template: { withCam: false } });
});

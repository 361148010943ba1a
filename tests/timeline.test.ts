import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { Project } from '../src/shared/project/document.ts';
import { sortedClips } from '../src/shared/project/queries.ts';
import { sampleClip, sampleFacecam, sampleProject, sampleText } from '../src/shared/project/samples.ts';
import { openInterface } from './interface.ts';

const project = sampleProject({
  video: ['a', 'b', 'c'].map((id, index) => sampleClip({ id, start: index * 10, in: index * 20 })),
  texts: [sampleText({ start: 2, duration: 4 })],
});

/** Opens the Editor on three clips of 10 s, with a text over the first. */
async function openTimeline(given: Partial<Project> = {}) {
  const opened = { ...project, ...given };
  const accounts = { version: 1, revision: 1, streamers: [], groups: [], socials: [], watchGroups: [] };
  const answers = {
    getProject: opened,
    saveProject: opened,
    listTemplates: { version: 1, templates: [] },
    missingMedia: [],
  };
  const run = await openInterface({ ...answers, getAccounts: accounts } as never, '#/editor', 1600);
  const { page } = run;
  await page.locator('.sv-timeline').waitFor();
  const saved = async () => ((await run.asked('saveProject')).at(-1)?.[0] ?? opened) as Project;
  return { ...run, saved };
}

async function middleOf(page: Page, selector: string) {
  const box = await page.locator(selector).first().boundingBox();
  if (!box) throw new Error(`${selector} is not on screen`);
  return { x: box.x + box.width / 2, y: box.y + box.height / 2, box };
}

async function hold(page: Page, selector: string, dx: number, dy = 0) {
  const { x, y } = await middleOf(page, selector);
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x + dx, y + dy, { steps: 8 });
}

const clip = (id: string) => `[data-row="v1"] [data-item="${id}"]`;

test('what is undone under the pointer stays undone, and the next press works again', async () => {
  const { page, asked, saved } = await openTimeline();
  const placeOf = async (id: string) => Math.round((await middleOf(page, clip(id))).box.x);
  const home = await placeOf('a');

  await hold(page, clip('a'), 400);
  expect(await placeOf('a')).toBe(home + 400);
  await page.keyboard.press('Delete');
  await page.keyboard.press('Control+z');
  await page.mouse.move(700, 600, { steps: 3 });
  expect(await placeOf('a')).toBe(home);
  const saves = (await asked('saveProject')).length;
  await page.mouse.up();
  expect(await asked('saveProject')).toHaveLength(saves);

  await hold(page, clip('a'), 400);
  await page.mouse.up();
  await expect.poll(async () => sortedClips(await saved()).map(({ id }) => id)).toEqual(['b', 'a', 'c']);
});

test('a clip is lifted onto a layer, but never the last one', async () => {
  const { page, saved } = await openTimeline({ video: project.video.slice(0, 2) });
  await hold(page, clip('b'), 0, -60);
  await page.mouse.up();
  await expect.poll(async () => (await saved()).overlays.map(({ id }) => id)).toEqual(['b']);
  await hold(page, clip('a'), 0, -60);
  await page.mouse.up();
  await page.getByRole('status').getByText('Video needs a clip').waitFor();
  expect((await saved()).video.map(({ id }) => id)).toEqual(['a']);
});

test('a press beside the blocks moves the playhead, takes the caret out of fields and ends the selection', async () => {
  const { page } = await openTimeline();
  await page.locator(clip('a')).click();
  await page.getByLabel('Timeline zoom').focus();
  const { box } = await middleOf(page, '[data-row="visual-1"]');
  await page.mouse.click(box.x + 260, box.y + 15);
  expect(await page.locator('.sv-block.on').count()).toBe(0);
  expect((await middleOf(page, '.sv-playhead')).box.x).toBe(box.x + 260);
  expect(await page.evaluate(() => document.activeElement === document.body)).toBe(true);

  // A marquee takes what it touches; Ctrl adds to it.
  await page.mouse.move(box.x + 300, box.y + 20);
  await page.mouse.down();
  await page.mouse.move(box.x + 150, box.y + 60, { steps: 4 });
  await page.mouse.up();
  await page.locator(clip('c')).click({ modifiers: ['Control'] });
  const selected = await page
    .locator('.sv-block.on')
    .evaluateAll((blocks) => blocks.map((block) => block.dataset.item));
  expect(selected).toEqual(['text', 'a', 'b', 'c', 'a', 'b', 'c']);
});

test('a double press on a caption lets it be typed', async () => {
  const { page } = await openTimeline({ captions: [{ id: 'caption', start: 1, duration: 2, text: 'So this is it' }] });
  await page.locator('[data-row="v4"] [data-item="caption"]').dblclick();
  await expect.poll(() => page.evaluate(() => document.activeElement?.textContent)).toBe('So this is it');
});

test('what becomes of a suggested facecam is reported: trimmed, cut, used and deleted', async () => {
  const block = sampleFacecam({ id: 'cam', start: 0, duration: 10, suggested: true });
  const { page, asked } = await openTimeline({ texts: [], facecams: [block], facecamsChecked: ['media'] });
  const { box } = await middleOf(page, '[data-item="cam"]');
  await page.mouse.move(box.x + box.width - 3, box.y + 5);
  await page.mouse.down();
  await page.mouse.move(box.x + box.width - 30, box.y + 5, { steps: 4 });
  await page.mouse.up();
  await page.mouse.click(box.x + 120, box.y - 30);
  await page.keyboard.press('s');
  await page.getByRole('button', { name: 'Use' }).first().click();
  await page.keyboard.press('Delete');
  const reports = async () => (await asked('reportFacecam')).flat();
  await expect.poll(reports).toEqual([
    { action: 'trimmed', suggested: true, longer: false },
    { action: 'cut', suggested: true },
    { action: 'used', suggested: true, from: 'timeline' },
    { action: 'deleted', suggested: false },
  ]);
});

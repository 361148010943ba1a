/*
 * Follows a facecam through the Editor, from the suggestion on a first video to its use without
 * asking on a second one of the same streamer. Actions go through the screen, while results are
 * read from the project that strovia.getProject returns. The steps build on each other: the cam
 * added by hand in the first video is what the second one starts from.
 */
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { boxIoU } from '../src/shared/facecams/overlap.ts';
import type { FacecamBlock } from '../src/shared/project/facecam.ts';
import { CORNER, makeStream, STREAM_SECONDS } from './made-stream.ts';
import { freshUserData, startStrovia } from './strovia.ts';

/** Opens the Editor on a video of one streamer. */
async function openVideo(page: Page, path: string) {
  // Goes Home first and names the streamer before the Editor opens, so the Editor starts with the
  // streamer already in the project.
  await page.evaluate(async (file) => {
    location.assign('#/');
    await strovia.newProject([file]);
    await strovia.saveProject({ ...(await strovia.getProject()), streamerId: 'luna' });
    location.assign('#/editor');
  }, path);
  await page.locator('.sv-editor').waitFor();
}

test("a facecam is found, left, added by hand and adjusted, and used at once in the streamer's next video", async () => {
  const folder = await freshUserData();
  const [first, second] = [await makeStream(join(folder, 'first.mp4')), await makeStream(join(folder, 'second.mp4'))];
  const { page } = await startStrovia({ env: { STROVIA_SIGN_IN: 'ana' } });
  const blocks = (): Promise<FacecamBlock[]> => page.evaluate(async () => (await strovia.getProject()).facecams);
  // Cams in each block: an empty list means no block, and [1] one block with one cam.
  const count = async () => (await blocks()).map(({ cams }) => cams.length);
  const isSuggested = async () => (await blocks()).map(({ suggested }) => suggested);
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const row = page.locator('[data-kind="facecam"]');

  await openVideo(page, first);
  await page.getByText('Checking facecam…').waitFor();
  await row.getByRole('button', { name: 'Use' }).click();
  await expect.poll(isSuggested).toEqual([false]);
  await page.getByRole('region', { name: 'Facecams' }).waitFor();
  // Accepting is an ordinary step of the history, so undo turns the cam back into a suggestion.
  await page.keyboard.press('Control+z');
  await expect.poll(isSuggested).toEqual([true]);
  await row.locator('.sv-block').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Ignore' }).click();
  await expect.poll(count).toEqual([]);

  await page.locator('[data-kind="video"] .sv-block').click();
  await button('Add facecam').click();
  await row.locator('.sv-block').waitFor();
  await expect.poll(count).toEqual([1]);
  const [added] = await blocks();
  // Nobody drew this box. It must overlap the real corner by more than 0.9, and the empty box used
  // when there is none would fail.
  expect(boxIoU(added?.cams[0]?.box ?? [0, 0, 0, 0], CORNER)).toBeGreaterThan(0.9);

  await button('Expand').click();
  const dialog = page.getByRole('dialog', { name: 'Adjust facecam' });
  const frame = dialog.locator('.sv-cam-frame');
  // Takes fractions of the picture, so it works at whatever size the frame has.
  const dragOver = async (from: number, to: number) => {
    const { x, y, width, height } = (await frame.boundingBox()) ?? expect.fail('No picture');
    await page.mouse.move(x + from * width, y + from * height);
    await page.mouse.down();
    await page.mouse.move(x + to * width, y + to * height, { steps: 4 });
    await page.mouse.up();
  };
  await dialog.getByRole('button', { name: 'Draw a cam' }).click();
  await dragOver(0.2, 0.4);
  await page.keyboard.press('Shift+ArrowRight');
  // Shift and an arrow move the box by 10 of the picture's 960 pixels, about 0.0104. Comparing to
  // two decimals allows a difference of less than 0.005, so a missing move would be noticed.
  const drawn = [0.2 + 10 / 960, 0.2, 0.4 + 10 / 960, 0.4].map((edge) => expect.closeTo(edge, 2));
  await expect.poll(async () => (await blocks())[0]?.cams[1]?.box).toEqual(drawn);
  // The box just drawn is still selected, so it goes and the first cam stays.
  await page.keyboard.press('Delete');
  await expect.poll(count).toEqual([1]);

  // Ctrl and the wheel zoom around the pointer, the wheel alone scrolls.
  const middle = await frame.boundingBox();
  await page.mouse.move((middle?.x ?? 0) + (middle?.width ?? 0) / 2, (middle?.y ?? 0) + (middle?.height ?? 0) / 2);
  // Pressed with a key, as a click would take the pointer away from the middle of the picture,
  // where the wheel is used next.
  await dialog.getByRole('button', { name: '200%' }).press('Enter');
  await expect.poll(async () => (await frame.boundingBox())?.width).toBe(1920);
  const before = await frame.boundingBox();
  await page.mouse.wheel(0, 120);
  await expect.poll(async () => (await frame.boundingBox())?.y).toBeLessThan(before?.y ?? 0);
  await page.keyboard.down('Control');
  await page.mouse.wheel(0, 120);
  // One notch takes the width from 1920 down to 1440, that is from 200% to 150% of 960.
  await expect.poll(async () => (await frame.boundingBox())?.width).toBe(1440);
  await page.keyboard.up('Control');
  await button('Done').click();

  await openVideo(page, second);
  await row.locator('.sv-block').waitFor();
  // No button was pressed for this video: its cam is in use from the start, over the whole length.
  await expect.poll(blocks).toMatchObject([{ duration: STREAM_SECONDS, suggested: false }]);
});

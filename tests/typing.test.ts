import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, test, vi } from 'vitest';
import { emptyAccounts } from '../src/shared/accounts/accounts-document.ts';
import type { Project } from '../src/shared/project/document.ts';
import { sampleClip, sampleFacecam, sampleProject, sampleText } from '../src/shared/project/samples.ts';
import { DEFAULT_SETTINGS } from '../src/shared/project/settings.ts';
import { openInterface } from './interface.ts';

const answers = {
  listTemplates: { version: 1 as const, templates: [] },
  listCaptionStyles: { version: 1 as const, styles: [] },
  listFonts: { version: 1 as const, fonts: [] },
  getAccounts: emptyAccounts(),
  missingMedia: [],
};

/** The Editor on a project; `steps` waits for so many saves and answers the newest. */
async function openEditor(given: Partial<Project>, others: Parameters<typeof openInterface>[0] = {}) {
  const project = sampleProject({ video: [sampleClip()], ...given });
  const opened = await openInterface({ ...answers, getProject: project, saveProject: project, ...others }, '#/editor');
  const steps = (count: number) =>
    vi.waitFor(async () => {
      const saved = await opened.asked('saveProject');
      expect(saved).toHaveLength(count);
      return saved.at(-1)?.[0] as Project;
    });
  await steps(1);
  return { ...opened, steps };
}

const middleOf = async (page: Page, selector: string) => {
  const box = await page.locator(selector).boundingBox();
  if (!box) throw new Error(`${selector} is not on the stage`);
  return { x: box.x + box.width / 2, y: box.y + box.height / 2, width: box.width };
};

test('a text is typed where it stands: Enter ends it, Escape and blanks leave the words alone', async () => {
  const { page, steps } = await openEditor({ texts: [sampleText({ text: 'Words', w: 60, size: 24 })] });
  // A text that is typed stays on the stage.
  await page.keyboard.press('Space');
  const open = async () => {
    const { x, y } = await middleOf(page, '.sv-graphic');
    await page.mouse.dblclick(x, y);
    await page.getByLabel('Edit text in preview').waitFor();
  };
  const keys = async (...pressed: string[]) => {
    for (const key of pressed) await page.keyboard.press(key);
  };
  await open();
  await page.getByRole('button', { name: 'Play', exact: true }).waitFor();
  await page.keyboard.type('One');
  await keys('Shift+Enter');
  await page.keyboard.type('two');
  // To the middle of the first line, as it is drawn, and on from there.
  await keys('ArrowUp', 'Home', 'ArrowRight', 'x', 'Enter');
  expect((await steps(2)).texts[0]?.text).toBe('Oxne\ntwo');

  await open();
  await page.keyboard.type('nothing');
  await keys('Escape');
  await open();
  await page.keyboard.type('   ');
  // A press elsewhere ends it like Enter does.
  await page.locator('.sv-frame').click({ position: { x: 5, y: 5 } });
  await page.getByRole('img', { name: 'Oxne two' }).waitFor();
  await keys('Control+z');
  expect((await steps(3)).texts[0]?.text).toBe('Words');
});

test('a corner of a text scales its letters, and a side only its width', async () => {
  const text = sampleText({ w: 60, size: 24 });
  const { page, steps } = await openEditor({ texts: [text] });
  await page.locator('.sv-graphic').click();
  const pull = async (handle: string, dx: number) => {
    const { x, y } = await middleOf(page, `[data-at="${handle}"]`);
    await page.mouse.move(x, y);
    await page.mouse.down();
    await page.mouse.move(x + dx, y, { steps: 4 });
    await page.mouse.up();
  };
  const { width } = await middleOf(page, '.sv-graphic');
  await pull('e', -width / 4);
  const [narrow] = (await steps(2)).texts;
  expect(narrow).toMatchObject({ size: 24, w: expect.closeTo(45, 0) });
  await pull('se', width / 4);
  const [large] = (await steps(3)).texts;
  expect(large?.w).toBeCloseTo(60, 0);
  expect(large?.size).toBeCloseTo(32, 0);
});

test('letters are as high in a small window as in a large one', async () => {
  const { page } = await openEditor({ texts: [sampleText({ text: 'HHH', w: 60, size: 20, shadow: false })] });
  const text = page.getByRole('img', { name: 'HHH' });
  /** The height of a stem, in frames. */
  const stem = async (height: number) => {
    const drawn = await text.evaluate((canvas: HTMLCanvasElement) => canvas.height);
    await page.setViewportSize({ width: 1400, height });
    await expect.poll(() => text.evaluate((canvas: HTMLCanvasElement) => canvas.height)).not.toBe(drawn);
    return text.evaluate((canvas: HTMLCanvasElement) => {
      const { width, height } = canvas;
      const pen = new OffscreenCanvas(width, height).getContext('2d');
      pen?.drawImage(canvas, 0, 0);
      const { data } = pen?.getImageData(0, 0, width, height) ?? { data: [] };
      const columns = Array.from({ length: width }, (_, x) =>
        Array.from({ length: height }, (_, y) => data[4 * (y * width + x) + 3] ?? 0).reduce((sum, ink) => sum + ink, 0),
      );
      return Math.max(...columns) / 255 / (document.querySelector('.sv-frame')?.clientHeight ?? 0);
    });
  };
  const stems: number[] = [];
  for (const height of [600, 640, 680, 720, 760, 840, 880]) stems.push(await stem(height));
  expect(Math.max(...stems) / Math.min(...stems)).toBeLessThan(1.03);
});

test('a drag ends with the graphic under it, and what hangs past the frame covers no other panel', async () => {
  const { page, steps } = await openEditor({ texts: [sampleText({ w: 60 })] });
  const { x, y, width } = await middleOf(page, '.sv-graphic');
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x - width, y, { steps: 4 });
  // The clip goes on after the text.
  await page.keyboard.press('End');
  await page.mouse.up();
  expect((await steps(2)).texts[0]?.x).toBeCloseTo(-10, 0);

  await page.keyboard.press('Home');
  await page.locator('.sv-outside').waitFor();
  const isCovered = await page.evaluate((at) => document.elementFromPoint(...at)?.closest('.sv-preview') !== null, [
    x - width,
    y,
  ] as const);
  expect(isCovered).toBe(false);
});

test('a caption is added at the playhead, typed in the list, and moved and typed on the stage', async () => {
  const { page, steps } = await openEditor({});
  await page.keyboard.press('c');
  await page.getByRole('textbox', { name: 'Caption 1' }).waitFor();
  await page.keyboard.type('Wait');
  await page.keyboard.press('Enter');
  await page.keyboard.press('k');
  await vi.waitFor(async () => expect((await steps(3)).captions[0]?.text).toBe('Wait'));

  const { x, y } = await middleOf(page, '.sv-caption path');
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x + 40, y - 90, { steps: 4 });
  await page.mouse.up();
  const { captionX, captionY } = (await steps(4)).settings;
  expect(captionX).toBe(50);
  expect(captionY).toBeLessThan(85);
  await page.mouse.dblclick(x, y - 90);
  await page.keyboard.type('What');
  await page.keyboard.press('Enter');
  expect((await steps(5)).captions[0]?.text).toBe('What');
});

test('letters that stand out of their line are whole in a caption', async () => {
  const captions = [{ id: 'caption', start: 0, duration: 5, text: '切' }];
  const settings = { ...DEFAULT_SETTINGS, captionFont: 'Tall', captionPop: false };
  const { page } = await openEditor({ captions, settings });
  const canvas = page.locator('.sv-caption canvas');
  const font = await readFile(join(import.meta.dirname, 'fixtures/japanese.woff2'), 'base64');
  await page.evaluate(async (data) => {
    const face = new FontFace('Tall', `url(data:font/woff2;base64,${data})`, {
      sizeAdjust: '170%',
    } as FontFaceDescriptors);
    document.fonts.add(await face.load());
    location.hash = '#/home';
  }, font);
  await canvas.waitFor({ state: 'detached' });
  await page.evaluate(() => location.assign('#/editor'));
  await canvas.waitFor();
  const inkAt = () =>
    canvas.evaluate((drawn: HTMLCanvasElement) => {
      const pen = new OffscreenCanvas(drawn.width, drawn.height).getContext('2d');
      pen?.drawImage(drawn, 0, 0);
      const { data = [] } = pen?.getImageData(0, 0, drawn.width, drawn.height) ?? {};
      return Math.floor(data.findIndex((value, index) => index % 4 === 3 && value > 0) / 4 / drawn.width);
    });
  // The picture of the caption begins above its highest letter.
  await vi.waitFor(async () => expect(await inkAt()).toBeGreaterThan(0));
});

test('the picture and a cam are moved on a zoomed stage, which the full screen leaves as it is', async () => {
  const { page, steps } = await openEditor({ facecams: [sampleFacecam()] });
  await page.keyboard.press('Home');
  const stage = page.locator('.sv-stage-view');
  await stage.hover();
  await page.keyboard.down('Control');
  await page.mouse.wheel(0, -120);
  await page.keyboard.up('Control');
  await page.getByRole('combobox', { name: 'Preview zoom: 125%' }).waitFor();
  const { width } = await middleOf(page, '.sv-frame');
  const pull = async (selector: string, share: number) => {
    const { x, y } = await middleOf(page, selector);
    await page.mouse.move(x, y);
    await page.mouse.down();
    await page.mouse.move(x + share * width, y, { steps: 4 });
    await page.mouse.up();
  };
  await page.locator('[data-item="clip"]').first().click();
  await pull('.sv-piece-area', 0.1);
  expect((await steps(2)).video[0]).toMatchObject({ x: expect.closeTo(60, 0), y: 50 });
  await pull('.sv-cam', -0.2);
  const [block] = (await steps(3)).facecams;
  expect(block).toMatchObject({ layout: 'free', cams: [{ place: { x: expect.closeTo(30, 0) } }] });

  const place = () => stage.evaluate(({ scrollLeft, scrollTop }) => [scrollLeft, scrollTop]);
  await stage.evaluate((view) => view.scrollTo(5, 9));
  await page.getByRole('button', { name: 'Fullscreen preview' }).click();
  await vi.waitFor(async () => expect(await middleOf(page, '.sv-frame')).toMatchObject({ x: 700, y: 400, width: 450 }));
  await page.evaluate(() => document.exitFullscreen());
  await vi.waitFor(async () => expect(await place()).toEqual([5, 9]));
});

test('a font whose file is gone stops the render, and is named', async () => {
  const faces = [{ file: 'gone.woff2', weight: 400, unicodeRange: null }];
  const { page, asked } = await openEditor(
    { texts: [sampleText({ font: 'Gone' })] },
    { listFonts: { version: 1, fonts: [{ family: 'Gone', source: 'upload', faces }] } },
  );
  await page.locator('.top .sv-main:enabled').waitFor();
  await page.keyboard.press('Control+e');
  await page.getByText("Couldn't render: the font Gone is broken. Pick another font for it.").waitFor();
  expect(await asked('addToQueue')).toEqual([]);
});

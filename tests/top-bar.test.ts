import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { defaultSettings } from '../src/shared/settings/app-settings.ts';
import { LANGUAGES } from '../src/shared/words/language.ts';
import { openInterface } from './interface.ts';

const bar = (page: Page) => page.locator('.top');
const squeezes = (page: Page) =>
  bar(page).evaluate((element) => element.getAttributeNames().filter((name) => name.startsWith('data-')));
const addActions = (page: Page, html: string) =>
  page.locator('.top-end').evaluate((end, added) => end.insertAdjacentHTML('beforeend', added), html);

/** Whether everything in the bar stands inside it, on its first row, and no part lies on another. */
const fits = (page: Page) =>
  bar(page).evaluate((element) => {
    const parts = [...element.querySelectorAll('.top-brand, .feedback-button, nav, .top-end > *, .sv-settings')];
    const boxes = parts.map((part) => part.getBoundingClientRect()).filter(({ width }) => width > 0);
    return (
      boxes.every(({ left, right, bottom }) => left >= 0 && right <= innerWidth && bottom <= 58) &&
      boxes.every(({ right }, i) => right <= (boxes[i + 1]?.left ?? innerWidth))
    );
  });

/** Once the page has drawn what it made of its new width. */
const drawn = (page: Page) =>
  page.evaluate(async () => {
    for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
  });

const stuckDownload = {
  state: 'downloading',
  done: 1,
  total: 2,
  waiting: false,
  missing: [],
  problem: 'disk-full',
} as const;

test('the bar fits the smallest window in every language, with a download that needs help and an update', async () => {
  for (const language of LANGUAGES) {
    const getSettings = { ...defaultSettings('/videos', true, true), language };
    const { page, push } = await openInterface({ getSettings }, '#/', 1024);
    await bar(page).waitFor();
    await push('onTools', stuckDownload);
    await push('onUpdate', { state: 'ready', version: '1.2.3', required: false });
    await expect.poll(() => fits(page), { message: language }).toBe(true);
    await page.close();
  }
});

test('a bar gives up more and more as the window narrows, and wraps its actions last', async () => {
  const { page } = await openInterface({}, '#/', 2560);
  await bar(page).waitFor();
  await addActions(page, '<button class="btn">The name of an action</button>'.repeat(4));
  const given: number[] = [];
  for (const width of [2560, 1700, 1400, 1150, 721]) {
    await page.setViewportSize({ width, height: 800 });
    await drawn(page);
    given.push((await squeezes(page)).length);
    expect(await fits(page), `${width}`).toBe(width > 721);
  }
  expect(given).toEqual(given.toSorted());
  expect([given[0], given.at(-1)]).toEqual([0, 4]);
  expect(await page.locator('.top-end').evaluate((end) => end.getBoundingClientRect().top)).toBeGreaterThan(50);
});

test('actions fold into one button rather than push the tabs out of the middle', async () => {
  const { page } = await openInterface({}, '#/', 1500);
  await bar(page).waitFor();
  await addActions(page, '<button class="btn fold-inline">A rather long name for an action</button>'.repeat(3));
  await addActions(page, '<button class="btn fold-button">More</button>');
  await expect.poll(() => squeezes(page)).toContain('data-fold');
  expect(await page.locator('.fold-inline:visible').count()).toBe(0);
  await page.setViewportSize({ width: 2560, height: 800 });
  await expect.poll(() => squeezes(page)).toEqual([]);
  expect(await page.locator('.fold-button:visible').count()).toBe(0);
});

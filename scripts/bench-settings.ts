/*
 * Types five words into the search of the Settings page and prints the median time from a key to
 * the picture after it, with the first time noted for a word kept apart from the rest. watchKeys
 * puts the measuring into the page, where the times gather on window, and timesOf collects them
 * after each word.
 */
import type { Page } from 'playwright-core';
import { cleanUp, startStrovia } from '../tests/strovia.ts';
import { print } from './print-figure.ts';

/** Prints how quickly the search in Settings answers, in the real window. */

/** Notes how long each key takes to the next picture. */
const watchKeys = (page: Page) =>
  page.evaluate(() => {
    const times: number[] = [];
    Object.assign(window, { times });
    const measure = () => {
      const from = performance.now();
      // The first callback runs before the next picture is drawn, the second one a picture later,
      // so the time includes the drawing.
      requestAnimationFrame(() => requestAnimationFrame(() => times.push(performance.now() - from)));
    };
    // Capturing on window starts the clock before handlers further down the page run.
    addEventListener('keydown', measure, { capture: true });
  });

/**
 * Splice empties the page's list while reading it, so no time is collected twice.
 */
const timesOf = (page: Page) => page.evaluate(() => (window as unknown as { times: number[] }).times.splice(0));

const { page } = await startStrovia({ env: { STROVIA_SIGN_IN: 'ana' } });
await page.getByRole('link', { name: 'Settings' }).click();
await page.waitForTimeout(2000);
await watchKeys(page);
const firsts: number[] = [];
const others: number[] = [];
for (const word of ['encoder', 'subtitles', 'discord', 'theme', 'razor']) {
  await page.getByRole('searchbox').fill('');
  await page.getByRole('searchbox').focus();
  await page.waitForTimeout(300);
  await page.keyboard.type(word, { delay: 120 });
  await page.waitForTimeout(300);
  const [first = 0, ...rest] = await timesOf(page);
  firsts.push(first);
  others.push(...rest);
}
const median = (times: number[]) => times.toSorted((one, other) => one - other)[times.length >> 1] ?? 0;
print('the first letter, which builds all tabs', median(firsts), 'ms', 'up to 100');
print('each further letter', median(others), 'ms', 'up to 30');
await cleanUp();
process.exit();

/*
 * Builds the gallery page with Vite into a temporary folder, opens it in a browser and checks what
 * it draws for each phone. Words are caught by a wrapper around the canvas's fillText, and shapes
 * are checked by the colour of single pixels. All tests share one page, and each loads the gallery
 * anew with what to show in its address, which also empties the list of caught words. A test
 * therefore has to read its words and pixels before the next load.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { build } from 'vite';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openBrowser, PAGE_ORIGIN, servePage } from './browser.ts';

/** What each app draws on each phone, on the page that shows them side by side. */

const GALLERY = 'gallery/phones.html';

let folder: string;
let browser: Browser;
let page: Page;

/**
 * Lets the tests and the code that runs in the page use the list with its type.
 */
declare global {
  interface Window {
    drawnTexts: string[];
  }
}

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'phones-'));
  const input = join(import.meta.dirname, '../src/renderer', GALLERY);
  await build({
    logLevel: 'error',
    environments: { client: { build: { outDir: folder, sourcemap: false, rolldownOptions: { input } } } },
  });
  browser = await openBrowser();
  page = await browser.newPage({ viewport: { width: 450, height: 1000 }, deviceScaleFactor: 2 });
  await servePage(page, folder);
  // The script runs at every load before the page's own, so no word is drawn before the wrapper is
  // there, and each load begins with an empty list.
  await page.addInitScript(() => {
    window.drawnTexts = [];
    const { fillText } = CanvasRenderingContext2D.prototype;
    CanvasRenderingContext2D.prototype.fillText = function (text, x, y) {
      window.drawnTexts.push(text);
      fillText.call(this, text, x, y);
    };
  });
});
afterAll(async () => {
  // There is no browser if the build has failed, and that error should not be hidden by another
  // one here.
  await browser?.close();
  await rm(folder, { recursive: true });
});

/**
 * The numbers show up below in the form that the app gives them: 1200 remixes read "1.2K" on the
 * iPhone's Shorts, while 0 saves leave the word "Save" there.
 */
const details = {
  name: 'Ana',
  handle: 'ana',
  caption: 'Hello #tag',
  saves: 0,
  reposts: 0,
  remixes: 1200,
  song: 'Song',
  artist: 'Me',
  related: 'Linked',
  searchText: 'boss',
};

async function show(only: string, look: object = {}) {
  const shown = encodeURIComponent(JSON.stringify({ only, details, look, aspect: '16:9', seconds: 40 }));
  await page.goto(`${PAGE_ORIGIN}/${GALLERY}?shown=${shown}`);
  await expect.poll(() => page.evaluate(() => window.drawnTexts.length)).toBeGreaterThan(0);
  // Whatever reads like a time, such as 0:40, is dropped, so the expected lists hold none.
  return (await page.evaluate(() => window.drawnTexts)).filter((text) => !/^\d+:\d\d$/.test(text));
}

type Point = readonly [x: number, y: number, color: string];

/** How far the overlay's colours at these points of the phone are from the expected ones. */
const missesAt = (width: number, points: readonly Point[]) =>
  page.evaluate(
    ([across, places]) => {
      const canvas = document.querySelector<HTMLCanvasElement>('.app-overlay');
      // Points are given in the phone's own units. On a canvas 804 pixels wide, a phone of 402 has
      // a scale of 2, and the point 201, 20 is read at pixel 402, 40.
      const scale = (canvas?.width ?? 0) / across;
      return places.map(([x, y, color]) => {
        const at = [Math.floor(x * scale), Math.floor(y * scale)] as const;
        const seen = canvas?.getContext('2d')?.getImageData(...at, 1, 1).data ?? [];
        // "#fe2c55" is cut at 1, 3 and 5 into fe, 2c and 55, which makes 254, 44 and 85.
        const wanted = [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16));
        // The worst of the three channels counts, so one wrong channel cannot hide behind two
        // right ones. Opacity is not compared.
        return Math.max(...wanted.map((value, channel) => Math.abs(value - (seen[channel] ?? 0))));
      });
    },
    [width, points] as const,
  );

const IPHONE = 402;
/**
 * About 411.4 units, so the points for Android below are not interchangeable with those for the
 * iPhone.
 */
const ANDROID = 1080 / 2.625;
/** The letter in place of a picture, twice where the sound shows it too. */
const FACE = 'A';
/**
 * The number is drawn twice, and each drawing is caught as a word of its own.
 */
const BATTERY = ['100', '100'];

// Each row gives the phone and app, the phone's width, the words in the order in which they are
// drawn, and points with their colours. The first entry also goes to the page as its choice of
// phone, so it is more than a title.
test.each<[string, number, string[], Point[]]>([
  [
    'iphone tiktok',
    IPHONE,
    [
      ...['Full screen', FACE, '1,045', '312', '24.6K', FACE, 'Hello ', '#tag', 'Ana'],
      ...['For You', 'Shop', 'Following', 'Nearby', 'Community', ...BATTERY, 'Search · boss'],
      ...['Home', 'Friends', 'Inbox', 'Profile', 'Song - Me', 'Song - Me'],
    ],
    [
      [201, 20, '#000000'],
      [10, 850, '#000000'],
      [379, 467, '#fe2c55'],
      [180, 815, '#20d5ec'],
      [191, 815, '#ffffff'],
      [201, 863, '#ffffff'],
    ],
  ],
  [
    'android tiktok',
    ANDROID,
    [
      ...['Full screen', FACE, '1,045', '312', '24.6K', FACE, 'Hello ', '#tag', 'Ana'],
      ...['For You', 'Shop', 'Following', 'Nearby', 'Community', 'STEM', ...BATTERY, 'Search · boss', 'See more'],
      ...['Home', 'Friends', 'Inbox', 'Profile', 'Song - Me', 'Song - Me'],
    ],
    [
      [200, 808, '#242424'],
      [10, 890, '#000000'],
      [225.5, 861, '#fe2c55'],
      [195, 861, '#ffffff'],
      [206, 904, '#ffffff'],
    ],
  ],
  [
    'iphone shorts',
    IPHONE,
    [
      '24K',
      '312',
      'Save',
      'Share',
      '1.2K',
      'Linked',
      'Song · Me',
      'Hello #tag',
      FACE,
      '@ana',
      'Subscribe',
      'Search "boss"',
      ...BATTERY,
    ],
    [
      [20, 792.5, '#3f3f3f'],
      [20, 840, '#0f0f0f'],
      [355, 756, '#ffffff'],
      [360, 756, '#6c5ce7'],
      [201, 863, '#ffffff'],
    ],
  ],
  [
    'android shorts',
    ANDROID,
    [
      ...['24K', '312', 'Save', 'Share', 'Remix', 'Song · Me', 'Hello ', '#tag', FACE, '@ana', 'Subscribe'],
      ...['Search "boss"', ...BATTERY, 'Home', 'Shorts', 'Subscriptions', 'You'],
    ],
    [
      [5, 20, '#000000'],
      [20, 880, '#0f0f0f'],
      [366.4, 806, '#ffffff'],
      [372, 806, '#6c5ce7'],
      [20, 841.5, '#ff0033'],
    ],
  ],
  [
    'iphone reels',
    IPHONE,
    ['1,045', '312', '24.6K', 'Hello ', '#tag', FACE, 'ana', 'Me · Song', 'Follow', 'Reels', 'Friends', ...BATTERY],
    [
      [201, 20, '#000000'],
      [30, 776, '#ffffff'],
      [367, 736, '#ffffff'],
      [201, 863, '#ffffff'],
    ],
  ],
  [
    'android reels',
    ANDROID,
    [FACE, '24.6K', '312', '1,045', 'Hello ', '#tag', FACE, 'ana', 'Follow', 'Reels', ...BATTERY, FACE],
    [
      [5, 20, '#0c1014'],
      [10, 900, '#0c1014'],
      [368.9, 801, '#ffffff'],
      [30, 840.6, '#a8a8a8'],
    ],
  ],
])('%s draws its words and shapes', async (only, width, texts, points) => {
  // Order and repeats count: a word that is drawn twice has to be listed twice.
  expect(await show(only)).toEqual(texts);
  // A channel may be off by up to 7 of 255, which leaves room for smoothing but not for another
  // colour.
  for (const miss of await missesAt(width, points)) expect(miss).toBeLessThan(8);
});

test('bars stand in for the words of the post, and leave those of the phone and its app', async () => {
  // The caption, the song and the search words are missing here, while the tabs and the battery
  // stay.
  const kept = ['Full screen', 'A', 'A', 'For You', 'Shop', 'Following', 'Nearby', 'Community', '100', '100'];
  const drawn = await show('iphone tiktok', { text: 'bars' });
  // The letters are those of the made-up name.
  expect(drawn.map((text) => (text === 'Y' ? 'A' : text))).toEqual([...kept, 'Home', 'Friends', 'Inbox', 'Profile']);
});

test('a phone loads the letters of its words, in the alphabets that they need', async () => {
  // A font is split into faces by range of characters, and a browser loads a face only when a
  // character needs it. The first range of each loaded face is enough to tell them apart.
  const alphabets = () =>
    page.evaluate(() =>
      [...document.fonts]
        .filter(({ family, status }) => family.includes('Overlay TikTok Sans 86') && status === 'loaded')
        .map(({ unicodeRange }) => unicodeRange.split(',')[0]),
    );
  await show('iphone tiktok');
  expect(await alphabets()).toEqual(['U+0-FF']);
  // This name needs three faces: plain Latin, Greek, and the extended Latin that has the Ş. It is
  // loaded without show, which sends the fixed details.
  const shown = encodeURIComponent(JSON.stringify({ only: 'iphone tiktok', details: { name: 'Αθηνά Şen' } }));
  await page.goto(`${PAGE_ORIGIN}/${GALLERY}?shown=${shown}`);
  // Faces load in their own time after the page has asked for them, so the number is polled.
  await expect.poll(alphabets).toHaveLength(3);
});

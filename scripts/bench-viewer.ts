/*
 * Opens the Viewer with 1,000 streamers, starts one stream and then all six, and prints a line for
 * each figure: the time to the pictures, the answer of the search, the frames dropped, the
 * processor time and memory, how far apart the pictures are, and the time to a clip. The order
 * matters, since the later figures are taken while the six streams play. The costs and dropped
 * frames come from counters that only grow, so they are read before and after the wait and
 * subtracted.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { type FilmOptions, sharedFilm } from '../tests/live-site/film.ts';
import { ON_AIR, openViewer } from '../tests/live-site/open-viewer.ts';
import { apart, shownNumbers } from '../tests/live-site/shown-numbers.ts';
import { cleanUp } from '../tests/strovia.ts';

/**
 * Prints how quickly the Viewer answers and what six streams cost, in the real window. An argument gives the minutes
 * that they play: `npm run bench:viewer -- 60`.
 */

const minutes = Number(process.argv[3] ?? 1);
const STREAMERS = 1000;

/**
 * The rate is in kbit/s, so 6000 stands for 6 Mbit/s.
 */
const LADDER: Record<string, FilmOptions> = {
  '1080p60': { size: '1920x1080', fps: 60, rate: 6000 },
  '720p60': { size: '1280x720', fps: 60, rate: 3500 },
  '480p30': { size: '854x480', rate: 1500 },
  '360p30': { size: '640x360', rate: 800 },
};

const say = (what: string, value: string) => console.log(`  ${what.padEnd(44)} ${value}`);
const ms = (value: number) => `${value.toFixed(0)} ms`;

async function timed(run: () => Promise<unknown>): Promise<number> {
  const from = performance.now();
  await run();
  return performance.now() - from;
}

/** Processor seconds so far of the page and of what draws it, and their memory. */
async function costs(page: Page) {
  // Process figures belong to the whole browser, so they need a session with the browser and not
  // one with the page. Without a browser the list is empty and both sums are 0.
  const browser = await page.context().browser()?.newBrowserCDPSession();
  const { processInfo = [] } = (await browser?.send('SystemInfo.getProcessInfo')) ?? {};
  const drawing = processInfo.filter(({ type }) => /renderer|gpu/i.test(type));
  const sizes = await Promise.all(
    drawing.map(async ({ id }) => {
      // Pss splits memory shared between processes among them, so the sum does not count it twice.
      // The file gives kB, so 250,000 become 250 MB; a process whose file can't be read counts as
      // 0.
      const told = await readFile(`/proc/${id}/smaps_rollup`, 'utf8').catch(() => '');
      return Number(/^Pss:\s+(\d+)/m.exec(told)?.[1] ?? 0) / 1000;
    }),
  );
  return {
    cpu: drawing.reduce((sum, { cpuTime }) => sum + cpuTime, 0),
    megabytes: sizes.reduce((sum, size) => sum + size, 0),
  };
}

/**
 * Sums over the video elements now in the page. Each counts from its own start, so one reading
 * alone says little about a span of time.
 */
const frames = (page: Page) =>
  page.evaluate(() => {
    const counts = [...document.querySelectorAll('video')].map((video) => video.getVideoPlaybackQuality());
    return {
      all: counts.reduce((sum, { totalVideoFrames }) => sum + totalVideoFrames, 0),
      dropped: counts.reduce((sum, { droppedVideoFrames }) => sum + droppedVideoFrames, 0),
    };
  });

const films = Object.fromEntries(
  await Promise.all(Object.entries(LADDER).map(async ([name, options]) => [name, await sharedFilm(options)] as const)),
);
/**
 * Together with those on air this makes exactly 1,000.
 */
const others = Array.from({ length: STREAMERS - ON_AIR.length }, (_, place) => `somebody${place}`);
const { page } = await openViewer(films, others);
const playing = (count: number) =>
  page.waitForFunction((all) => document.querySelectorAll('[data-phase="playing"]').length >= all, count);

console.log(`${STREAMERS} streamers, six of them live, from 1080p60 down to 360p30:`);
await page.getByRole('button', { name: 'Watch luna' }).waitFor();
say(
  'press to first picture',
  ms(
    await timed(async () => {
      await page.getByRole('button', { name: 'Watch luna' }).click();
      await playing(1);
    }),
  ),
);
say(
  'six streams, press to the last picture',
  ms(
    await timed(async () => {
      await page.getByRole('button', { name: 'Everybody: Watch all 6' }).click();
      await playing(ON_AIR.length);
    }),
  ),
);
// Lets the start of the streams pass before anything else is measured.
await page.waitForTimeout(15_000);

const search = page.getByRole('searchbox', { name: 'Search streamers' });
say(
  'a letter in the search to its result',
  ms(
    await search.evaluate(async (field: HTMLInputElement) => {
      const from = performance.now();
      // Calls the setter of the prototype, past any that a framework has put on the field itself;
      // otherwise the framework could take the value as known and ignore the event.
      Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(field, 'somebody77');
      field.dispatchEvent(new Event('input', { bubbles: true }));
      await new Promise(requestAnimationFrame);
      return performance.now() - from;
    }),
  ),
);
await search.fill('');

const [before, framesBefore] = [await costs(page), await frames(page)];
const from = performance.now();
await page.waitForTimeout(minutes * 60_000);
const [after, framesAfter] = [await costs(page), await frames(page)];
const seconds = (performance.now() - from) / 1000;
/**
 * Only what came during the wait counts: 30 dropped of 6,000 new frames give 0.5 %.
 */
const dropped = (framesAfter.dropped - framesBefore.dropped) / (framesAfter.all - framesBefore.all);
say('frames dropped', `${(100 * dropped).toFixed(1)} %`);
// Processor seconds for each second of the clock: 90 within 60 s are 1.5 cores.
say('cores for page and drawing', ((after.cpu - before.cpu) / seconds).toFixed(2));
say(
  `their memory, before and after ${minutes} min`,
  `${before.megabytes.toFixed(0)} and ${after.megabytes.toFixed(0)} MB`,
);

// At last, since the browser keeps every picture that is read, up to half a gigabyte.
const spreads: number[] = [];
// Thirty samples a second or more apart. Once sorted, index 15 is the usual distance and the last
// one the worst.
while (spreads.length < 30) {
  await page.waitForTimeout(1000);
  spreads.push(apart(await shownNumbers(page)));
}
spreads.sort((one, other) => one - other);
say('pictures apart, as a rule and at most', `${spreads[spreads.length >> 1]} and ${spreads.at(-1)}`);

// Waits until the button can be pressed before the clock starts, so that this wait is not counted
// as part of the clip.
await page.getByRole('button', { name: 'Clip luna', disabled: false }).waitFor();
say(
  'Clip to its receipt',
  ms(
    await timed(async () => {
      await page.getByRole('button', { name: 'Clip luna' }).click();
      await page.getByRole('button', { name: 'Edit clip' }).waitFor();
    }),
  ),
);
await cleanUp();
process.exit();

import type { Page } from 'playwright-core';
import { BARS, barsNumber, FILM_SECONDS, PLACE } from './film.ts';

const OPEN_STREAMS = '[data-phase="playing"] video:last-child';
/** Longer than this, what was read is no longer what shows: a busy machine takes a quarter of a second now and then. */
const INSTANT_MS = 50;

/**
 * The number that each open stream shows, all read at one instant. With the name of a button, it is pressed in the very
 * same moment.
 */
export async function shownNumbers(page: Page, press?: string, videos = OPEN_STREAMS): Promise<number[]> {
  const rows = await page.evaluate(
    async ([bars, { x, y, width, height }, name, selector, instant]) => {
      const pen = new OffscreenCanvas(bars, 1).getContext('2d', { willReadFrequently: true });
      if (!pen) throw new Error('no canvas');
      const rowOf = (video: HTMLVideoElement) => {
        const { videoWidth, videoHeight } = video;
        const middle = videoHeight * (y + height / 2);
        pen.imageSmoothingEnabled = false;
        pen.drawImage(video, videoWidth * x, middle, videoWidth * width, 1, 0, 0, bars, 1);
        return [...pen.getImageData(0, 0, bars, 1).data].filter((_, place) => place % 4 === 0);
      };
      const tiles = [...document.querySelectorAll(selector)] as HTMLVideoElement[];
      const buttons = [...document.querySelectorAll('button')];
      let seen: number[][] = [];
      let from = 0;
      do {
        await new Promise(requestAnimationFrame);
        from = performance.now();
        seen = tiles.map(rowOf);
      } while (performance.now() - from > instant);
      if (name) buttons.find((button) => button.textContent === name)?.click();
      return seen;
    },
    [BARS, PLACE, press, videos, INSTANT_MS] as const,
  );
  return rows.map(barsNumber);
}

/** How many pictures lie between the first and the last, on a film that begins anew at its end. */
export function apart(numbers: readonly number[], fps = 30): number {
  const all = FILM_SECONDS * fps;
  const [first = 0] = numbers;
  const steps = numbers.map((number) => ((number - first + 1.5 * all) % all) - all / 2);
  return Math.max(...steps) - Math.min(...steps);
}

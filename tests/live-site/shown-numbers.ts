import type { Page } from 'playwright-core';
import { BARS, barsNumber, FILM_SECONDS, PLACE } from './film.ts';

const OPEN_STREAMS = '[data-phase="playing"] video:last-child';

/**
 * The number that each open stream shows, all read at one instant. With the name of a button, it is pressed in the very
 * same moment.
 */
export async function shownNumbers(page: Page, press?: string, videos = OPEN_STREAMS): Promise<number[]> {
  const rows = await page.evaluate(
    ([bars, { x, y, width, height }, name, selector]) => {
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
      const seen = tiles.map(rowOf);
      if (name) buttons.find((button) => button.textContent === name)?.click();
      return seen;
    },
    [BARS, PLACE, press, videos] as const,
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

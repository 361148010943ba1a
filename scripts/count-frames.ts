/*
 * Notes the time of each animation frame in the page while a gesture runs, and turns the gaps
 * between them into a rate and the slowest picture. A mark on the root element tells the loop to
 * stop.
 */
import type { Page } from 'playwright-core';

/** Counts the pictures that the page draws while something is done to it. */
export async function framesWhile(page: Page, gesture: () => Promise<void>) {
  // Not awaited yet, since it ends only after the gesture, once the mark is set.
  const counted = page.evaluate(
    () =>
      new Promise<number[]>((done) => {
        const times: number[] = [];
        const frame = (time: number) => {
          times.push(time);
          if (document.documentElement.dataset.measured) done(times);
          else requestAnimationFrame(frame);
        };
        requestAnimationFrame(frame);
      }),
  );
  await gesture();
  await page.evaluate(() => (document.documentElement.dataset.measured = 'yes'));
  const times = await counted;
  // A mark left behind would end the next count at its first frame.
  await page.evaluate(() => delete document.documentElement.dataset.measured);
  // Times of 0, 16 and 50 give gaps of 16 and 34: 2 gaps in 0.05 s are 40 fps, the slowest 34 ms.
  const gaps = times.slice(1).map((time, index) => time - (times[index] ?? 0));
  const seconds = gaps.reduce((sum, gap) => sum + gap, 0) / 1000;
  return { fps: gaps.length / seconds, slowest: Math.max(...gaps) };
}

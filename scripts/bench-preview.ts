import { join } from 'node:path';
import type { Page } from 'playwright-core';
import type { Project } from '../src/shared/project/document.ts';
import { ffmpeg } from '../tests/made-media.ts';
import { tapSpeakers } from '../tests/speakers.ts';
import { cleanUp, freshUserData, startStrovia } from '../tests/strovia.ts';

/** Prints how quickly the preview answers with 1080p files, in the real window. */

const TRIES = 5;
/** Each piece is so long, in seconds. */
const PIECE = 3;

/** As recorders write it: a key frame every two seconds. */
async function makeStream(path: string, tone: number): Promise<string> {
  const picture = ['-c:v', 'libx264', '-preset', 'veryfast', '-g', '60', '-pix_fmt', 'yuv420p'];
  const sources = ['testsrc2=s=1920x1080:r=30:d=20', `sine=frequency=${tone}:sample_rate=48000:duration=20`];
  await ffmpeg(...sources.flatMap((source) => ['-f', 'lavfi', '-i', source]), ...picture, '-c:a', 'aac', path);
  return path;
}

declare global {
  interface Window {
    /** When each frame of a video was drawn that the frame shows, in milliseconds. */
    drawn: number[];
  }
}

/** Runs in the page before the Editor opens. */
function watchFrames() {
  window.drawn = [];
  const watched = new WeakSet<HTMLVideoElement>();
  const watch = (video: HTMLVideoElement) => {
    if (watched.has(video)) return;
    watched.add(video);
    video.requestVideoFrameCallback(function next(_, { expectedDisplayTime }) {
      const copy = video.closest('.sv-join-copy');
      if (!copy || copy.classList.contains('sv-shown')) window.drawn.push(expectedDisplayTime);
      video.requestVideoFrameCallback(next);
    });
  };
  new MutationObserver(() => {
    for (const video of document.querySelectorAll<HTMLVideoElement>('.sv-piece-area video')) watch(video);
  }).observe(document, { childList: true, subtree: true });
}

/** Presses play, and answers after how many milliseconds there was a new frame, and a sound. */
const startPlaying = (page: Page) =>
  page.evaluate(async () => {
    const samples = new Float32Array(256);
    const isHeard = () => {
      window.speakers?.getFloatTimeDomainData(samples);
      return samples.some((sample) => Math.abs(sample) > 0.01);
    };
    const pressed = performance.now();
    const until = async (isSo: () => boolean) => {
      while (!isSo()) await new Promise((resolve) => setTimeout(resolve, 2));
      return performance.now() - pressed;
    };
    document.querySelector<HTMLElement>('.sv-transport .sv-main')?.click();
    return Promise.all([until(() => (window.drawn.at(-1) ?? 0) > pressed), until(isHeard)]);
  });

const print = (name: string, value: number, unit: string, wanted: string) =>
  console.log(`  ${name.padEnd(44)} ${value.toFixed(0).padStart(4)} ${unit} (${wanted})`);
const median = (values: number[]) => values.toSorted((one, other) => one - other)[values.length >> 1] ?? Number.NaN;

const folder = await freshUserData();
const paths = [await makeStream(join(folder, 'one.mp4'), 400), await makeStream(join(folder, 'two.mp4'), 600)];
const { page } = await startStrovia({ env: { STROVIA_SIGN_IN: 'ana' } });
await page.evaluate(tapSpeakers, 256);
await page.evaluate(watchFrames);
const project = (await page.evaluate((files) => strovia.newProject(files), paths)) as Project;
const [one, two] = project.video;
if (!one || !two) throw new Error('The project has no clips');
const video = Array.from({ length: 6 }, (_, index) => {
  return { ...(index % 2 ? two : one), id: `piece${index}`, start: index * PIECE, in: index, duration: PIECE };
});
await page.evaluate((edited) => strovia.saveProject(edited), { ...project, video, fitTimeline: true });
await page.evaluate(() => (location.hash = '#/editor'));
await page.locator('.sv-frame').waitFor();
await page.waitForTimeout(3000);

console.log('The preview with 1080p files:');
const starts: number[][] = [];
for (let index = 0; index < TRIES; index += 1) {
  starts.push(await startPlaying(page));
  await page.keyboard.press('k');
  await page.waitForTimeout(700);
}
print('from pressing play to a new picture', median(starts.map(([picture = 0]) => picture)), 'ms', 'at most 150');
print('from pressing play to a sound', median(starts.map(([, sound = 0]) => sound)), 'ms', 'at most 150');

/** When each new picture was drawn, from the edit's beginning on. */
async function playFromStart(seconds: number): Promise<number[]> {
  await page.keyboard.press('Home');
  await page.waitForTimeout(700);
  return page.evaluate(async (length) => {
    window.drawn = [];
    document.querySelector<HTMLElement>('.sv-transport .sv-main')?.click();
    await new Promise((resolve) => setTimeout(resolve, length * 1000));
    return window.drawn;
  }, seconds);
}
const drawn = await playFromStart(video.length * PIECE - 1);
const pauses = drawn.slice(1).map((time, index) => time - (drawn[index] ?? 0));
print('longest rest of the picture over five cuts', Math.max(...pauses), 'ms', 'a frame lasts 33');

await page.keyboard.press('k');
const inPhone = async (app: string) => {
  await page.locator('.sv-overlay-switch').getByRole('button', { name: app }).click();
  await page.waitForTimeout(1000);
  const pictures = (await playFromStart(5)).length / 5;
  await page.keyboard.press('k');
  return pictures;
};
print('new pictures while playing without a phone', await inPhone('Off'), '/s', 'the video has 30');
for (const app of ['TikTok', 'Reels']) print(`the same inside of ${app}`, await inPhone(app), '/s', 'no fewer');
await page.locator('.sv-overlay-switch').getByRole('button', { name: 'Off' }).click();

await page.evaluate((edited) => strovia.saveProject(edited), { ...project, video: [one] });
await page.evaluate(() => (location.hash = '#/'));
await page.locator('.sv-frame').waitFor({ state: 'detached' });
await page.evaluate(() => (location.hash = '#/editor'));
await page.locator('.sv-ruler').waitFor();
await page.waitForTimeout(2000);
const ruler = await page.locator('.sv-ruler').boundingBox();
if (!ruler) throw new Error('The timeline has no ruler');
const [left, y] = [ruler.x + 20, ruler.y + ruler.height / 2];
await page.mouse.move(left, y);
await page.mouse.down();
await page.evaluate(() => (window.drawn = []));
const began = performance.now();
for (let step = 0; performance.now() - began < 4000; step += 1) {
  await page.mouse.move(left + 200 * (1 - Math.cos(step / 40)), y);
  await page.waitForTimeout(8);
}
const shown = await page.evaluate(() => window.drawn.length);
await page.mouse.up();
print('new pictures while the playhead is dragged', shown / ((performance.now() - began) / 1000), '/s', 'at least 10');
await cleanUp();
process.exit();

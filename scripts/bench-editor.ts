import { join } from 'node:path';
import type { Page } from 'playwright-core';
import type { Project } from '../src/shared/project/document.ts';
import { sampleClip, sampleProject, sampleShape, sampleText } from '../src/shared/project/samples.ts';
import { makeVideo } from '../tests/made-media.ts';
import { cleanUp, freshUserData, startStrovia } from '../tests/strovia.ts';
import { framesWhile } from './count-frames.ts';

/** Prints how many frames a second the Editor's timeline keeps on a long project, in the real window. */

const CLIPS = 300;
const CAPTIONS = 500;
const LAYERS = 40;
const CLIP_SECONDS = 2;
const LENGTH = CLIPS * CLIP_SECONDS;

const many = <Item>(count: number, make: (index: number, start: number) => Item) =>
  Array.from({ length: count }, (_, index) => make(index, (index * LENGTH) / count));

/** Fills a project of one video. */
function longProject(project: Project): Project {
  const mediaId = project.media[0]?.id ?? '';
  const captionSeconds = LENGTH / CAPTIONS - 0.1;
  return {
    ...project,
    video: many(CLIPS, (index, start) =>
      sampleClip({ id: `clip${index}`, mediaId, start, in: index % 20, duration: CLIP_SECONDS }),
    ),
    captions: many(CAPTIONS, (index, start) => ({
      id: `caption${index}`,
      start,
      duration: captionSeconds,
      text: 'So',
    })),
    captionWords: many(3 * CAPTIONS, (_, start) => ({ text: 'so', start, end: start + 0.3 })),
    texts: many(LAYERS / 2, (index, start) => sampleText({ id: `text${index}`, start, row: 0 })),
    shapes: many(LAYERS / 2, (index, start) => sampleShape({ id: `shape${index}`, start, row: 1 })),
  };
}

/** Moves the held pointer to and fro. */
async function sway(page: Page, from: { x: number; y: number }, px: number) {
  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  for (const to of [px, -px, px, 0]) await page.mouse.move(from.x + to, from.y, { steps: 40 });
}

async function measure(page: Page, name: string, from: { x: number; y: number }) {
  const { fps, slowest } = await framesWhile(page, () => sway(page, from, 220));
  await page.mouse.up();
  await page.keyboard.press('Control+z');
  console.log(`  ${name.padEnd(24)} ${fps.toFixed(0).padStart(3)} frames/s, slowest frame ${slowest.toFixed(0)} ms`);
}

const video = await makeVideo(join(await freshUserData(), 'stream.mp4'), 'testsrc2=s=320x180:r=30:d=30', {
  seconds: 30,
  tone: 400,
});
const { page } = await startStrovia({ env: { STROVIA_SIGN_IN: 'ana' } });
// Two account groups, the second with a look of its own.
await page.evaluate(
  async (design) => {
    const { templates } = await strovia.saveTemplate(design, 'Another look');
    const group = { name: null, streamerIds: [], namePattern: '{clip}', fileNumber: 0 };
    const groups = ['plain', 'dressed'].map((id) => ({
      ...group,
      id,
      templateId: id === 'dressed' ? (templates[0]?.id ?? null) : null,
    }));
    const socials = groups.map(({ id }) => ({ id, platform: 'tiktok' as const, handle: id, groupId: id }));
    await strovia.saveAccounts({ ...(await strovia.getAccounts()), groups, socials });
  },
  sampleProject({ texts: [sampleText()] }),
);
const project = await page.evaluate((path) => strovia.newProject([path]), video);
await page.evaluate((filled) => strovia.saveProject(filled), longProject(project as Project));
await page.evaluate(() => (location.hash = '#/editor'));
// The page did not make these accounts itself.
await page.reload();
await page.locator('.sv-timeline').waitFor();

for (const view of ['26 px/s', 'the whole project', 'the look of an account group'] as const) {
  if (view === 'the whole project') await page.keyboard.press('Shift+Z');
  if (view === 'the look of an account group') await page.getByRole('button', { name: '@dressed' }).click();
  await page.waitForTimeout(500);
  console.log(`${CLIPS} clips, ${CAPTIONS} captions and ${LAYERS} layers, showing ${view}:`);
  const clip = await page.locator('[data-row="v1"] [data-item="clip5"]').boundingBox();
  const ruler = await page.locator('.sv-ruler').boundingBox();
  if (!clip || !ruler) throw new Error('The timeline shows no clips');
  const middle = clip.y + clip.height / 2;
  await measure(page, 'dragging a clip', { x: clip.x + clip.width / 2, y: middle });
  await measure(page, 'trimming with ripple', { x: clip.x + clip.width - 1, y: middle });
  await measure(page, 'scrubbing', { x: clip.x + 300, y: ruler.y + 10 });
}
await cleanUp();
process.exit();

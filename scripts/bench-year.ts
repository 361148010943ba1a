import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { sampleClip, sampleMedia, sampleProject } from '../src/shared/project/samples.ts';
import { makeVideo } from '../tests/made-media.ts';
import { cleanUp, freshUserData, type Strovia, startStrovia } from '../tests/strovia.ts';
import { print } from './print-figure.ts';
import { fillYearFolder } from './year-folder.ts';

/**
 * Renders a short cut on a folder as after a year of daily use, and on a fresh one: npm run bench:year. The two take turns,
 * since other work on the machine comes and goes. The screen is the Queue, which shows most of what has piled up.
 */

const TURNS = 3;
const SECONDS = 20;
/** What the year may cost, in times the fresh folder's. */
const LIMIT = 1.2;

/** The unit of each figure, and what it may be where the fresh folder's is next to nothing. */
const FIGURES = {
  'the window blocked while it renders': { unit: 'ms', free: 150 },
  'a step of progress': { unit: 'B', free: 150 },
  'the main process at its largest': { unit: 'MB', free: 0 },
} as const;
type Figures = Record<keyof typeof FIGURES, number>;

const mostMemory = (pid: number) =>
  Number(/VmHWM:\s+(\d+)/.exec(readFileSync(`/proc/${pid}/status`, 'utf8'))?.[1]) / 1024;

async function renderOn({ page, pid }: Strovia, video: string): Promise<Figures> {
  const cut = sampleProject({
    id: `cut${Date.now()}`,
    media: [sampleMedia({ path: video, duration: SECONDS, fps: 60, width: 1280, height: 720 })],
    video: [sampleClip({ duration: SECONDS })],
  });
  const { blocked, step } = await page.evaluate(async (project) => {
    let blocked = 0;
    new PerformanceObserver((list) => {
      for (const { duration } of list.getEntries()) blocked += duration;
    }).observe({ type: 'longtask' });
    let step: unknown;
    strovia.onRenderProgress((told) => (step = told));
    const id = await strovia.addToQueue(project, [null], []);
    await new Promise<void>((resolve) =>
      strovia.onQueue(({ jobs }) => jobs.some((job) => job.id === id && job.status === 'done') && resolve()),
    );
    // The last change is still to be drawn, and the observer to be told of it.
    await new Promise((resolve) => setTimeout(resolve, 1000));
    return { blocked, step: JSON.stringify(step).length };
  }, cut);
  return {
    'the window blocked while it renders': blocked,
    'a step of progress': step,
    'the main process at its largest': mostMemory(pid),
  };
}

async function open(userData: string): Promise<Strovia> {
  const strovia = await startStrovia({
    userData,
    env: { STROVIA_SIGN_IN: 'ana', STROVIA_OUTPUT: join(userData, 'videos') },
  });
  await strovia.page.evaluate(() => (location.hash = '#/queue'));
  await strovia.page.locator('.sv-queue').waitFor();
  return strovia;
}

const source = `testsrc2=s=1280x720:r=60:d=${SECONDS}`;
const video = await makeVideo(join(await freshUserData(), 'stream.mp4'), source, { seconds: SECONDS, tone: 400 });
const yearFolder = await freshUserData();
await fillYearFolder(yearFolder, video);
const [fresh, year] = [await open(await freshUserData()), await open(yearFolder)];
const runs: { fresh: Figures; year: Figures }[] = [];
for (let turn = 0; turn < TURNS; turn += 1) {
  runs.push({ fresh: await renderOn(fresh, video), year: await renderOn(year, video) });
}
for (const [name, { unit, free }] of Object.entries(FIGURES) as [keyof Figures, { unit: string; free: number }][]) {
  const least = (folder: 'fresh' | 'year') => Math.min(...runs.map((run) => run[folder][name]));
  print(`${name}, on a fresh folder`, least('fresh'), unit, 'to compare');
  print(`${name}, after a year`, least('year'), unit, `at most ${Math.max(free, LIMIT * least('fresh')).toFixed(0)}`);
}
await cleanUp();
process.exit();

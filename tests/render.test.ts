import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { sampleClip, sampleMedia, sampleProject } from '../src/shared/project/samples.ts';
import { makeColourVideo } from './made-media.ts';
import { freshUserData, type Strovia, startStrovia } from './strovia.ts';

const jobsOf = ({ page }: Strovia) =>
  page.evaluate(async () => {
    const { jobs } = await strovia.getQueue();
    return jobs.map(({ title, status, progress }) => ({ title, status, isUnderWay: progress > 0 && progress < 1 }));
  });

test('a render survives a kill, and is the first one at the next start', async () => {
  const userData = await freshUserData();
  const videos = join(userData, 'videos');
  const env = { STROVIA_SIGN_IN: 'tester', STROVIA_OUTPUT: videos };
  const path = await makeColourVideo(join(userData, 'footage.mp4'), ['red'], { seconds: 4, tone: 500 });
  const edit = (name: string, speed: number) =>
    sampleProject({
      id: name,
      name,
      media: [sampleMedia({ path, width: 320, height: 180, fps: 30, duration: 4 })],
      video: [sampleClip({ duration: 4 / speed, speed })],
    });

  const first = await startStrovia({ userData, env });
  const add = (project: ReturnType<typeof edit>) =>
    first.page.evaluate((queued) => strovia.addToQueue(queued, [null], []), project);
  await add(edit('long', 0.1));
  await add(edit('short', 8));
  await vi.waitFor(async () => expect((await jobsOf(first))[0]?.isUnderWay).toBe(true));
  await first.kill();

  const second = await startStrovia({ userData, env });
  expect((await jobsOf(second)).map(({ title }) => title)).toEqual(['long', 'short']);
  const done = (job: { status: string }) => job.status === 'done';
  await vi.waitFor(async () => expect((await jobsOf(second)).every(done)).toBe(true));
  expect((await readdir(videos)).sort()).toEqual(['long.mp4', 'short.mp4']);
  expect(await second.stop()).toBe(0);
});

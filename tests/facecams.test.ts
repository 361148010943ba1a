/*
 * Checks the search for facecams together with the separate process that does it. The tests call
 * strovia.detectFacecams in the page, then find that process among the program's children by its
 * name and kill or freeze it. They cover both directions: the program outlives the loss of its
 * helper, and the helper does not outlive the program.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { boxIoU } from '../src/shared/facecams/overlap.ts';
import { childProcesses } from './child-processes.ts';
import { makeColourVideo } from './made-media.ts';
import { CORNER, makeStream, STREAM_SECONDS } from './made-stream.ts';
import { freshUserData, startStrovia } from './strovia.ts';

/** Opens a video as a project of a streamer, or of nobody, and looks for its cams. */
const detectIn = (page: Page, path: string, streamerId: string | null = null) =>
  page.evaluate(
    async ([path, streamerId]) => {
      await strovia.newProject([path]);
      // The stored project is read back, because saving takes the whole document and not just the
      // streamer.
      const project = await strovia.getProject();
      await strovia.saveProject({ ...project, streamerId });
      return strovia.detectFacecams(project.media[0]?.id ?? '');
    },
    [path, streamerId] as const,
  );

test('a cam is found and kept for its streamer, whose next video is known by the face', async () => {
  const folder = await freshUserData();
  const [first, second] = [join(folder, 'first.mp4'), join(folder, 'second.mp4')];
  await Promise.all([first, second].map(makeStream));
  const { page, userData, pid, kill } = await startStrovia({ env: { STROVIA_SIGN_IN: 'ana' } });

  const found = await detectIn(page, first, 'luna');
  if (found.status !== 'checked') return expect.fail(`the check failed: ${found.reason}`);
  expect(found.result).toMatchObject({ stretches: [{ start: 0, end: STREAM_SECONDS }], found: [{ kind: 'boxed' }] });
  const { box } = found.result.found[0] ?? expect.fail('No cam');
  expect(boxIoU(box, CORNER)).toBeGreaterThan(0.95);

  const kept = { box, kind: 'boxed' as const };
  await page.evaluate((input) => strovia.rememberFacecams(input), {
    ...{ streamerId: 'luna', mediaPath: first, times: [2, 5, 8], cams: [kept], found: [] },
  });
  // One face is expected for each of the three times given above.
  const facesOf = () => JSON.parse(readFileSync(join(userData, 'facecam/streamers.json'), 'utf8')).streamers.luna.faces;
  await expect.poll(facesOf).toHaveLength(3);

  // The process is killed while it looks at the next video; the next look starts a new one.
  const interrupted = detectIn(page, second, 'luna');
  const [analysis = 0] = childProcesses(pid, 'Strovia facecams');
  // A running ffmpeg shows that the process is in the middle of the video. Killed before that, it
  // might not have begun the work that is to be interrupted.
  await expect.poll(() => childProcesses(analysis, 'ffmpeg')).not.toEqual([]);
  process.kill(analysis, 'SIGKILL');
  expect(await interrupted).toEqual({ status: 'failed', reason: 'unknown' });
  const known = { status: 'checked', result: { streamerId: 'luna', remembered: { cams: [kept] } } };
  // No streamer is given this time, so luna can only come from the remembered face. The answer
  // also shows that a new process took over from the killed one.
  expect(await detectIn(page, second)).toMatchObject(known);

  const [running = 0] = childProcesses(pid, 'Strovia facecams');
  expect(running).toBeGreaterThan(0);
  // The program is killed without a chance to clean up, so its helper has to end all the same.
  await kill();
  await expect.poll(() => isRunning(running)).toBe(false);
});

test('a process that hangs ends when Strovia quits', async () => {
  const video = await makeColourVideo(join(await freshUserData(), 'red.mp4'), ['red'], { seconds: 1 });
  const { page, pid, stop } = await startStrovia({ env: { STROVIA_SIGN_IN: 'ana' } });
  await detectIn(page, video);
  const [running = 0] = childProcesses(pid, 'Strovia facecams');
  // A stopped process cannot act on a request to end; only SIGKILL works on it. Quitting must
  // still succeed with exit code 0.
  process.kill(running, 'SIGSTOP');
  expect(await stop()).toBe(0);
  await expect.poll(() => isRunning(running)).toBe(false);
});

function isRunning(pid: number) {
  try {
    // Signal 0 sends nothing and only asks whether the process exists; kill throws when it does
    // not.
    return process.kill(pid, 0);
  } catch {
    return false;
  }
}

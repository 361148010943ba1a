/*
 * Plays a new user's first session in one go: setup, a dropped video, a render, and captions in
 * the finished file. The speech model comes from a local server that sends it slowly until the
 * test says otherwise, so the render is certain to be waiting while the window is used. The proof
 * is in the pixels of the rendered video.
 */
import { hash } from 'node:crypto';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { expect, onTestFinished, test } from 'vitest';
import { startStandInDownloads, treatments } from '../src/main/tools/stand-in-downloads.ts';
import { MODEL_FILES } from '../src/shared/captions/speech-models.ts';
import { dropFile } from './drop-file.ts';
import { HEARING, makeSpokenVideo } from './hearing/spoken.ts';
import { ffmpeg } from './made-media.ts';
import { freshUserData, startStrovia } from './strovia.ts';

test('who drops a video right after the setup gets it with captions, and can use the window until they are there', async () => {
  const { file, bytes } = MODEL_FILES['tiny.en'];
  // Has the size listed for the real model, and its digest is served beside it.
  const model = Buffer.alloc(bytes);
  const digest = Buffer.from(hash('sha256', model));
  const server = await startStandInDownloads({ [`/${file}`]: model, [`/${file}.sha256`]: digest });
  onTestFinished(server.stop);
  let isSlow = true;
  server.mishaps.push(treatments.ignoreRange, async (answer) => {
    answer.writeHead(200, { 'content-length': bytes });
    let sent = 0;
    // Sends 10,000 bytes every tenth of a second while isSlow holds. The rest then follows from
    // the same position, so the total matches the announced length.
    for (; isSlow; sent += 10_000) {
      answer.write(model.subarray(sent, sent + 10_000));
      await sleep(100);
    }
    answer.end(model.subarray(sent));
  });

  // Serves as the user's home folder, so the settings and the rendered video both end up inside
  // it.
  const home = await freshUserData();
  const { page } = await startStrovia({
    asUsersHaveIt: true,
    userData: join(home, '.config', 'Strovia'),
    env: {
      ...{ HOME: home, XDG_CONFIG_HOME: '', STROVIA_SIGN_IN: 'luna', STROVIA_SETUP: 'on' },
      ...{ STROVIA_WHISPER: HEARING, STROVIA_MODELS_URL: server.address },
    },
  });
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  for (const name of ['Get started', 'Skip', 'Next']) await press(name);
  await page.getByRole('combobox', { name: /^Speech-to-text model/ }).click();
  await page.getByRole('option', { name: /^Fast/ }).click();
  await press('Finish');

  const video = join(home, 'ace.mp4');
  await dropFile(page, await makeSpokenVideo(video, 'welcome back to the stream everyone', 'color=s=320x180:r=30'));
  // Ctrl+E may come only after Render is enabled, when the dropped video is ready in the Editor.
  await page.locator('.top .sv-main:enabled', { hasText: 'Render' }).waitFor();
  await page.keyboard.press('Control+e');
  for (const name of ['Viewer', 'Editor', 'Queue']) await page.getByRole('link', { name }).click();
  const listed = (list: string, text: string) =>
    page.getByRole('region', { name: list }).getByText(text).first().waitFor();
  await listed('Waiting', 'Downloading speech model…');
  isSlow = false;
  await listed('Completed', 'ace');

  // One frame of the lower half as raw grey, one byte for each pixel. The video's colour source is
  // black by default, so anything brighter than 200 there is caption text.
  const lowerHalf = ['-frames:v', '1', '-vf', 'crop=iw:ih/2:0:ih/2', '-pix_fmt', 'gray', '-f', 'rawvideo', '-'];
  const picture = await ffmpeg('-ss', '1', '-i', join(home, 'Videos', 'Strovia', 'ace.mp4'), ...lowerHalf);
  expect(picture.some((brightness) => brightness > 200)).toBe(true);
});

/*
 * Runs the whole application on real files and follows media from its arrival to its deletion:
 * dropped, chosen or pasted, played after a move, and cleaned up with old clips. Tests that need a
 * file dialog start a bus of their own, whose portal answers with a path fixed beforehand. Each
 * test starts its own application, and the last one starts it twice on the same user data, because
 * the cleanup belongs to a start.
 */
import { existsSync, mkdirSync, readFileSync, renameSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { startStandInBus } from '../src/platform/desktop/stand-in-bus.ts';
import { respond, servePortal } from '../src/platform/desktop/stand-in-portal.ts';
import { dropFile } from './drop-file.ts';
import { makeColourVideo, makeVideo } from './made-media.ts';
import { freshUserData, startStrovia } from './strovia.ts';

const env = { STROVIA_SIGN_IN: 'ana' };
const openProject = (page: Page) => page.evaluate(() => strovia.getProject());

test('videos that are dropped on Home or chosen there become the open project', async () => {
  const folder = await freshUserData();
  // The space in the second name has to survive the trip through a file URL, where it is written
  // as %20.
  const [dropped, chosen] = [join(folder, 'Dropped.mp4'), join(folder, 'Chosen one.mkv')];
  for (const path of [dropped, chosen]) await makeColourVideo(path, ['red'], { seconds: 2 });
  const bus = await startStandInBus();
  onTestFinished(bus.stop);
  // This answer takes the place of a person in the file dialog; it has to be in place before the
  // button is clicked.
  await servePortal(bus, 4, (call) => respond(bus, call, 0, [pathToFileURL(chosen).href]));
  const { page } = await startStrovia({ env });
  // What is dropped while two screens fade into one another can get lost.
  await page.emulateMedia({ reducedMotion: 'reduce' });

  await dropFile(page, dropped);
  await page.waitForURL('**/#/editor');
  expect(await openProject(page)).toMatchObject({ name: 'Dropped', video: [{ duration: 2 }] });

  await page.evaluate(() => {
    location.hash = '#/';
  });
  await page.locator('button.drop').click();
  await page.waitForURL('**/#/editor');
  // The duration of the second file may be off by less than 0.05 seconds.
  expect(await openProject(page)).toMatchObject({ name: 'Chosen one', video: [{ duration: expect.closeTo(2, 1) }] });
  // The address alone does not prove that the Editor is on the screen, and the next step leaves it
  // again.
  await page.locator('.app[data-screen="editor"]').waitFor();

  await page.evaluate(() => {
    location.hash = '#/';
  });
  // The name still ends in .mp4, but the content is now a script for FFmpeg's concat demuxer that
  // points to the other video. It must be refused, not followed, and the project that was open
  // must stay.
  await writeFile(dropped, `ffconcat version 1.0\nfile 'Chosen one.mkv'\n`);
  await dropFile(page, dropped);
  await page.getByText("Couldn't open this video").waitFor();
  expect((await openProject(page)).name).toBe('Chosen one');
});

test('a video plays and seeks while many others wait, also after it was moved', async () => {
  const folder = await freshUserData();
  const footage = join(folder, 'My game.mp4');
  // Noise makes it too large for a player to keep whole.
  await makeVideo(footage, 'testsrc2=s=640x360:r=30:d=12,noise=alls=60:allf=t', { seconds: 12, tone: 400 });
  const bus = await startStandInBus();
  onTestFinished(bus.stop);
  // This folder does not exist yet. The portal already answers with the later path, and the file
  // gets there only after the project has been made.
  const moved = join(folder, 'new place', 'renamed.mp4');
  await servePortal(bus, 4, (call) => respond(bus, call, 0, [pathToFileURL(moved).href]));
  const { page } = await startStrovia({ env });
  const id = await page.evaluate(async (path) => {
    await strovia.newProject([path]);
    return (await strovia.getProject()).media[0]?.id ?? '';
  }, footage);

  // The rename needs the folder first. From here on the path that the project was made with leads
  // nowhere.
  mkdirSync(join(folder, 'new place'));
  renameSync(footage, moved);
  const found = await page.evaluate(async (id) => {
    const missing = await strovia.missingMedia([id]);
    // The media keeps its id and gets a new path, so the address with that id below must serve the
    // file from its new place.
    return { missing, answer: await strovia.findMedia({ id, kind: 'video', duration: 12 }, []) };
  }, id);
  expect(found).toEqual({
    missing: [id],
    answer: { status: 'found', found: { [id]: { path: moved, name: 'renamed.mp4' } } },
  });

  const left = await page.evaluate(async (id) => {
    const load = async () => {
      const video = Object.assign(document.createElement('video'), { src: `/media/file/${id}`, preload: 'auto' });
      document.body.append(video);
      await new Promise((resolve, reject) => {
        video.oncanplay = resolve;
        video.onerror = () => reject(new Error(video.error?.message));
      });
      return video;
    };
    // Eight videos are loaded one after another and stay in the document, so the ninth has to load
    // and seek beside them.
    for (let waiting = 0; waiting < 8; waiting += 1) await load();
    const video = await load();
    video.currentTime = video.duration - 0.1;
    // The handler may be set after currentTime, because seeked is fired as a later task and cannot
    // be missed here.
    await new Promise((resolve) => {
      video.onseeked = resolve;
    });
    return video.duration - video.currentTime;
  }, id);
  // The seek must really land 0.1 seconds before the end, give or take 0.005.
  expect(left).toBeCloseTo(0.1, 2);
});

test('a pasted picture is imported, and served with its thumbnail', async () => {
  const { page } = await startStrovia({ env });
  const pasted = await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(64, 32);
    canvas.getContext('2d')?.fillRect(0, 0, 64, 32);
    const picture = await canvas.convertToBlob();
    const { items } = await strovia.pastePicture(new Uint8Array(await picture.arrayBuffer()));
    // Decoding the answer proves that it is a picture and gives its true size. The thumbnail is
    // 320 wide and keeps the shape: 64 by 32 becomes 320 by 160.
    const served = async (host: string) => {
      const { width, height } = await createImageBitmap(await (await fetch(`/media/${host}/${items[0]?.id}`)).blob());
      return [width, height];
    };
    return { items, file: await served('file'), thumbnail: await served('thumb') };
  });
  expect(pasted).toMatchObject({ items: [{ kind: 'image', width: 64 }], file: [64, 32], thumbnail: [320, 160] });
});

test('removed clips are deleted at a start 30 days later, and nothing else is', async () => {
  const userData = await freshUserData();
  const clips = await Promise.all(
    ['removed', 'used', 'kept'].map(async (id) => {
      const path = await makeColourVideo(join(userData, `${id}.mp4`), ['red'], { seconds: 1 });
      return { id, captureId: 'press', path, streamerId: null, streamerName: '', capturedAt: 1, seconds: 1 };
    }),
  );
  const library = join(userData, 'clips.json');
  await writeFile(library, JSON.stringify({ version: 2, clips }));

  const first = await startStrovia({ env, userData });
  // Two clips are removed, but one of them is in the open project. The third is never removed, so
  // only the first may go.
  await first.page.evaluate(async (used) => {
    await strovia.newProject([used]);
    await strovia.removeClip('removed');
    await strovia.removeClip('used');
  }, clips[1]?.path ?? '');
  // The application has to be stopped before its library is edited from outside, or both would
  // write the same file.
  await first.stop();
  // The match is text, and the subtraction turns it into a number: 31 times 864e5 ms, or 31 days,
  // are taken off. Clips without a removal time do not match and stay as they are.
  const aged = readFileSync(library, 'utf8').replace(
    /("removedAt": )(\d+)/g,
    (_, key, time) => key + (time - 31 * 864e5),
  );
  await writeFile(library, aged);

  const { page } = await startStrovia({ env, userData });
  const left = () => page.evaluate(async () => (await strovia.getClips()).clips.map(({ id }) => id));
  await expect.poll(left).toEqual(['used', 'kept']);
  // The library and the disk are checked apart: an entry that is gone must take its file with it,
  // and the other files must stay.
  await expect.poll(() => clips.map(({ path }) => existsSync(path))).toEqual([false, true, true]);
});

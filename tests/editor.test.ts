/*
 * Drives the Editor with keys, mouse and dropped files, and judges the outcome by the project file
 * on disk instead of the screen. For this, openEditor makes test videos, opens a new project on
 * them and returns functions that read the file anew at each call. Saving happens some time after
 * an edit, so the expectations are retried until the file agrees. Most tests share one running
 * program; the two that close its window start their own.
 */
import { mkdirSync, readFileSync, rmdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { Project } from '../src/shared/project/document.ts';
import { sortedClips } from '../src/shared/project/queries.ts';
import { childProcesses } from './child-processes.ts';
import { ffmpeg, makeVideo } from './made-media.ts';
import { newProject } from './new-project.ts';
import { cleanUp, freshUserData, type Strovia, startStrovia } from './strovia.ts';

const signedIn = { env: { STROVIA_SIGN_IN: 'ana' } };

let shared: Strovia;
beforeAll(async () => {
  shared = await startStrovia(signedIn);
});
afterAll(cleanUp);

/** Opens the Editor on a new project of videos of these lengths, and reads its file whenever asked. */
async function openEditor(seconds: readonly number[], run = shared) {
  const folder = await freshUserData();
  const paths = await Promise.all(
    seconds.map((duration, index) =>
      makeVideo(join(folder, `${index}.mp4`), `testsrc2=s=320x180:r=30:d=${duration}`, {
        seconds: duration,
        tone: 400,
      }),
    ),
  );
  // The Editor of the test before may still be open in the shared program. Unless it is gone
  // first, the wait further down would find the old one and keys would go to the wrong project.
  await open(run.page, '#/');
  await run.page.locator('.sv-editor').waitFor({ state: 'detached' });
  const { id } = await newProject(run.page, paths);
  await open(run.page, '#/editor');
  await run.page.locator('.sv-editor').waitFor();
  // Throws while the file does not exist yet, which the retrying callers take as one more reason
  // to wait.
  const stored = (): Project => JSON.parse(readFileSync(join(run.userData, 'projects', `${id}.json`), 'utf8'));
  const clips = () => sortedClips(stored());
  // One decimal hides rounding to frames: a duration of 2.867 reads as 2.9.
  const track = () => clips().map(({ start, duration }) => [start, duration].map((time) => time.toFixed(1)));
  return { ...run, id, stored, clips, track };
}

const open = (page: Page, address: string) => page.evaluate((hash) => location.assign(hash), address);

const press = async (page: Page, ...keys: string[]) => {
  for (const key of keys) await page.keyboard.press(key);
};

test('every step of cutting with keys is on disk, and can be undone after a visit to another screen', async () => {
  const { page, track } = await openEditor([4]);
  const becomes = (expected: string[][]) => vi.waitFor(() => expect(track()).toEqual(expected));

  // Six of these steps reach second 1.0, so one step is five frames of the 30 in a second.
  await press(page, ...Array(6).fill('Shift+ArrowRight'), 's');
  await becomes([
    ['0.0', '1.0'],
    ['1.0', '3.0'],
  ]);
  // The playhead stands exactly on the cut, so there is nothing before it to trim. The message of
  // the split is still shown, and the numbers below leave no room for a trim here.
  await press(page, 'q');
  await page.getByRole('status').getByText('Clip split').waitFor();

  // Four single frames are 0.133 s. Trimming up to there leaves 2.867 of the 3 seconds, and the
  // clip still starts at 1.0 because the gap is closed.
  await press(page, 'ArrowRight', 'ArrowRight', 'ArrowRight', 'ArrowRight', 'q');
  await becomes([
    ['0.0', '1.0'],
    ['1.0', '2.9'],
  ]);
  await press(page, 'Control+a', 'Delete');
  await becomes([]);
  // The first undo brings back the deleted clips, the second takes back the trim.
  await press(page, 'Control+z', 'Control+z');
  await becomes([
    ['0.0', '1.0'],
    ['1.0', '3.0'],
  ]);
  await open(page, '#/');
  await page.locator('.sv-editor').waitFor({ state: 'detached' });
  await open(page, '#/editor');
  await page.locator('.sv-editor').waitFor();
  // The Editor was taken down and built again in between. The redo works only if the history
  // outlives the screen.
  await press(page, 'Control+Shift+z');
  await becomes([
    ['0.0', '1.0'],
    ['1.0', '2.9'],
  ]);
});

test('changes that cannot be saved are tried again from every screen, and closing the window asks first', async () => {
  // A program of its own, as this test ends by closing the window.
  const { page, track, userData, id, onScreen } = await openEditor([4], await startStrovia(signedIn));
  await vi.waitFor(() => expect(track()).toHaveLength(1));
  const obstacle = join(userData, 'projects', `${id}.json.tmp`);
  // A folder under the name of the temporary file makes writing it fail until the folder is
  // removed.
  mkdirSync(obstacle);
  await press(page, ...Array(6).fill('Shift+ArrowRight'), 's');
  await page.getByRole('alert').getByText('Strovia keeps trying.').waitFor();

  await open(page, '#/');
  await page.locator('.sv-editor').waitFor({ state: 'detached' });
  // Sent through the window system, because keys from page.keyboard reach the page alone and would
  // not close the window.
  const close = () => onScreen('xdotool', 'key', 'alt+F4');
  const questions = () => page.locator('html > div').count();
  const before = await questions();
  await close();
  // An open question is one more div directly under html, so counting them needs none of its
  // wording.
  await vi.waitFor(async () => expect(await questions()).toBe(before + 1));
  await onScreen('xdotool', 'key', 'Return');
  await vi.waitFor(async () => expect(await questions()).toBe(before));
  // Return answered the question and the window stayed. The split is still only in memory: the
  // file has one clip.
  expect(track()).toHaveLength(1);

  rmdirSync(obstacle);
  // The default wait of one second could end before the next attempt to save, so this one gets
  // eight.
  await vi.waitFor(() => expect(track()).toHaveLength(2), 8000);
  await close();
  await vi.waitFor(() => expect(page.isClosed()).toBe(true), 8000);
});

test('words that are still being typed are there after the window was closed on a busy computer', async () => {
  // Node loads this module before the program's own code.
  const env = { ...signedIn.env, NODE_OPTIONS: `--import ${join(import.meta.dirname, 'slow-disk.mjs')}` };
  const { page, pid, stored, onScreen } = await openEditor([4], await startStrovia({ env }));
  await press(page, 'c');
  // Typing may begin only once the new caption's field has focus; before that, letters count as
  // commands.
  await page.getByLabel('Caption 1').and(page.locator(':focus')).waitFor();
  await page.keyboard.type('Half a cap');
  // What the page sends on its way out arrives late.
  const [browser] = childProcesses(pid, 'chromium');
  // Looks among the browser's direct children for the one that runs its network service.
  const network = Number(await onScreen('pgrep', '-P', `${browser}`, '-f', 'NetworkService'));
  // A stopped process keeps its messages waiting and handles them when it continues. The timer is
  // set before the window is closed, so the closing begins while the page's last message is held
  // up.
  process.kill(network, 'SIGSTOP');
  setTimeout(() => process.kill(network, 'SIGCONT'), 1000);
  await onScreen('xdotool', 'key', 'alt+F4');
  await vi.waitFor(() => expect(page.isClosed()).toBe(true), 8000);
  // The window is gone by now, so the words can only come from what was sent while it closed.
  await vi.waitFor(() => expect(stored().captions).toMatchObject([{ text: 'Half a cap' }]));
});

test('a paste brings the copied clip, unless there are pictures or files on the clipboard', async () => {
  const { page, stored, track, onScreen } = await openEditor([4]);
  // Real key presses, so that copy and paste go through the system's clipboard.
  const key = (...keys: string[]) => onScreen('xdotool', 'key', ...keys);
  await key('ctrl+a', 'ctrl+c', 'ctrl+v');
  await vi.waitFor(() => expect(track()).toHaveLength(2));

  await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(40, 20);
    canvas.getContext('2d')?.fillRect(0, 0, 40, 20);
    // Takes the place of the copied clip on the clipboard. The next paste must bring the picture
    // as media, 40 wide, and leave the two clips as they are.
    await navigator.clipboard.write([new ClipboardItem({ 'image/png': canvas.convertToBlob() })]);
  });
  await key('ctrl+v');
  await vi.waitFor(() => expect(stored().media).toMatchObject([{ kind: 'video' }, { kind: 'image', width: 40 }]));
  expect(track()).toHaveLength(2);
});

test('three clips are put in another order, trimmed and split with the mouse, and undone and redone', async () => {
  const { page, stored, clips, track } = await openEditor([6, 4, 2]);
  /** Which file plays for how long, one after the other. */
  const order = () => clips().map(({ mediaId, duration }) => `${nameOf(mediaId)} ${duration.toFixed(1)}`);
  // The files are named after their position, so "0.mp4" gives "0".
  const nameOf = (id: string) =>
    stored()
      .media.find((media) => media.id === id)
      ?.name.at(0);
  const becomes = (...expected: string[]) => vi.waitFor(() => expect(order()).toEqual(expected));
  await becomes('0 6.0', '1 4.0', '2 2.0');

  // Measured again before each use, since every edit moves or resizes the blocks.
  const block = async (name: string) => {
    const box = await page
      .locator('.sv-block', { hasText: `${name}.mp4` })
      .first()
      .boundingBox();
    if (!box) throw new Error(`No clip of ${name} is on the timeline`);
    const { x, y, width, height } = box;
    return { start: x, end: x + width, middle: x + width / 2, y: y + height / 2 };
  };
  const drag = async (from: number, to: number, y: number) => {
    await page.mouse.move(from, y);
    await page.mouse.down();
    // Moves in twelve small steps, as a hand would, so the page sees a drag under way and not a
    // single jump.
    await page.mouse.move(to, y, { steps: 12 });
    await page.mouse.up();
  };
  const [first, last] = [await block('0'), await block('2')];
  // Let go just inside the left edge of the first clip, the last one is put in front of it.
  await drag(last.middle, first.start + 4, last.y);
  await becomes('2 2.0', '0 6.0', '1 4.0');

  const { start, end, y } = await block('0');
  // Takes hold two pixels inside the right edge and moves left by half the width, so 6 seconds
  // become 3. The clip behind follows, from 8.0 to 5.0.
  await drag(end - 2, end - 2 - (end - start) / 2, y);
  await becomes('2 2.0', '0 3.0', '1 4.0');
  expect(track().map(([at]) => at)).toEqual(['0.0', '2.0', '5.0']);

  const ruler = await page.locator('.sv-ruler').boundingBox();
  const { middle } = await block('1');
  // A click on the ruler moves the playhead, here to the middle of the 4-second clip, so the split
  // gives two halves of 2.
  await page.mouse.click(middle, (ruler?.y ?? 0) + 8);
  await press(page, 's');
  await becomes('2 2.0', '0 3.0', '1 2.0', '1 2.0');

  // Three undos take back split, trim and move. Two redos restore the move and the trim but not
  // the split.
  await press(page, 'Control+z', 'Control+z', 'Control+z');
  await becomes('0 6.0', '1 4.0', '2 2.0');
  await press(page, 'Control+Shift+z', 'Control+Shift+z');
  await becomes('2 2.0', '0 3.0', '1 4.0');
});

test('files of the system land where they are dropped on the timeline, one after the other', async () => {
  const { page, stored, track } = await openEditor([4]);
  const folder = await freshUserData();
  const [video, sound] = ['new.mp4', 'hit.m4a'].map((name) => join(folder, name)) as [string, string];
  await makeVideo(video, 'testsrc2=s=320x180:r=30:d=2', { seconds: 2, tone: 400 });
  // Copies the sound out of the video without encoding it again.
  await ffmpeg('-i', video, '-vn', '-c', 'copy', sound);
  const drop = async (files: string[], row: string, seconds: number) => {
    const cdp = await page.context().newCDPSession(page);
    const data = { items: [], files, dragOperationsMask: 1 };
    const drag = (type: 'dragEnter' | 'dragOver' | 'drop', x: number, y: number) =>
      cdp.send('Input.dispatchDragEvent', { type, x, y, data });
    // Rows for everything that can be dropped show only now.
    await drag('dragEnter', 10, 10);
    const box = await page.locator(`[data-row="${row}"]`).boundingBox();
    if (!box) throw new Error(`The timeline has no row ${row}`);
    // The number beside the zoom controls is read as pixels per second, without its unit. At 100,
    // a drop at 0.5 seconds would land 50 pixels into the row.
    const zoom = Number.parseInt(await page.locator('.sv-zoom-controls output').innerText(), 10);
    const [x, y] = [box.x + seconds * zoom, box.y + 5];
    await drag('dragOver', x, y);
    await drag('drop', x, y);
  };

  // Dropped in the first half of the clip, the video goes in front of it, and the sound follows
  // where the new video ends, at second 2.
  await drop([video, sound], 'v1', 0.5);
  const expected = [
    ['0.0', '2.0'],
    ['2.0', '4.0'],
  ];
  await vi.waitFor(() => expect(track()).toEqual(expected), 8000);
  expect(stored().sfx).toMatchObject([{ start: expect.closeTo(2, 1) }]);
  await drop([sound], 'a2', 1);
  await vi.waitFor(() => expect(stored().music).toMatchObject([{ start: expect.closeTo(1, 1) }]), 8000);
});

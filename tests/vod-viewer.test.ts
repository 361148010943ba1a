/*
 * Drives the whole app through its window, from a pasted link to saved clips, against a site that
 * the test runs itself. Each frame of the film shows its number, so a time on the seek bar can be
 * turned into the number that has to be on the screen or at the start of a clip. The first test
 * marks, saves, leaves and restarts; the second goes through the forms of VOD, expired addresses,
 * outages and refusals. Sites that were opened are closed together at the end.
 */
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import { filmedNumbers } from './live-site/film.ts';
import { shownNumbers } from './live-site/shown-numbers.ts';
import { freshUserData, startStrovia } from './strovia.ts';
import { MINUTE, sharedVodFilm } from './vod-site/vod-film.ts';
import { startVodSite, type VodSite } from './vod-site/vod-site.ts';

const sites: VodSite[] = [];
afterAll(() => Promise.all(sites.map((site) => site.close())));

async function openSite(userData: string) {
  const site = await startVodSite(userData);
  sites.push(site);
  return site;
}

/**
 * Has to be the rate that sharedVodFilm takes by default, or the frame numbers below don't fit.
 */
const FPS = 30;
const twitch = (id: number) => `https://www.twitch.tv/videos/${id}`;
const youtube = (id: string) => `https://www.youtube.com/watch?v=${id.repeat(11)}`;

/** The number of the film's frame that stands on the screen. */
const shownFrame = async (page: Page) => (await shownNumbers(page, undefined, '.sv-vod video'))[0];
/**
 * The film repeats each minute, so 3723 seconds show frame 90. The small addition is for products
 * that fall just short: 4.1 times 30 is a hair below 123 in floating point.
 */
const frameAt = (time: number) => Math.floor((time % MINUTE) * FPS + 0.001);

/** Pastes a link on Home, as the user would. */
async function pasteLink(page: Page, link: string) {
  await page.getByRole('button', { name: /Paste a link|Open the copied link/ }).waitFor();
  // A made-up paste event needs no access to the system's clipboard; it has to bubble to reach
  // listeners above the body.
  await page.evaluate((text) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/plain', text);
    document.body.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  }, link);
}

const seekBar = (page: Page) => page.getByRole('slider', { name: 'Seek' });

/** Presses the bar, and answers the time there once its picture shows. */
async function pressBar(page: Page, share: number): Promise<number> {
  const box = await seekBar(page).boundingBox();
  if (!box) throw new Error('there is no seek bar');
  await page.mouse.click(box.x + box.width * share, box.y + box.height / 3);
  const time = Number(await seekBar(page).inputValue());
  await expect.poll(() => shownFrame(page)).toBe(frameAt(time));
  return time;
}

const moments = (page: Page) => page.getByRole('list', { name: 'Your clips' }).getByRole('listitem');

test('a pasted VOD plays from its time, and what is marked in it becomes clips on the very frames', async () => {
  const userData = await freshUserData();
  const site = await openSite(userData);
  site.add(twitch(1), { films: [await sharedVodFilm()], facts: { uploader: 'Luna' } });
  const env = { ...site.env, STROVIA_SIGN_IN: 'luna' };
  const { page, stop } = await startStrovia({ userData, env });
  await pasteLink(page, `${twitch(1)}?t=1h2m3s`);
  await page.getByRole('button', { name: 'Pause' }).waitFor();
  // 1h2m3s is 3723 seconds. The film is playing, hence the room up to 3740.
  await expect.poll(async () => Number(await seekBar(page).inputValue())).toBeGreaterThan(3723);
  expect(Number(await seekBar(page).inputValue())).toBeLessThan(3740);

  // Marked by the button, the latest of the three.
  await page.keyboard.press('Space');
  const last = await pressBar(page, 0.8);
  await page.getByRole('button', { name: 'Clip 30s' }).click();

  // By keys, on a frame that was looked for.
  const first = await pressBar(page, 0.25);
  // Counted from the pressed frame: one on, two on, one back, so the mark starts one frame after
  // it.
  for (const [key, step] of [
    ['.', 1],
    ['.', 2],
    [',', 1],
  ] as const) {
    await page.keyboard.press(key);
    await expect.poll(() => shownFrame(page)).toBe(frameAt(first) + step);
  }
  await page.keyboard.press('i');
  await page.keyboard.press('ArrowRight');
  // The arrow key jumps five seconds and keeps the offset of one frame, which makes the clip from
  // i to o five seconds long.
  await expect.poll(() => shownFrame(page)).toBe(frameAt(first + 5) + 1);
  await page.keyboard.press('o');

  // By an edge that is dragged.
  const middle = await pressBar(page, 0.5);
  await page.getByRole('button', { name: 'Clip 30s' }).click();
  const edge = page.getByRole('slider', { name: 'Mark start' });
  const startNow = async () => Number(await edge.getAttribute('aria-valuenow'));
  // Right and then less far left, so the start ends up later than the 30 seconds before middle
  // that the button gave it. The edge is measured again for the second drag, since the first has
  // moved it.
  for (const far of [90, -30]) {
    const box = await edge.boundingBox();
    if (!box) throw new Error('there is no edge to drag');
    await page.mouse.move(box.x + 4, box.y + 8);
    await page.mouse.down();
    await page.mouse.move(box.x + far, box.y + 8, { steps: 3 });
    // The picture follows while the edge is held.
    await expect.poll(async () => (await shownFrame(page)) === frameAt(await startNow())).toBe(true);
    await page.mouse.up();
  }
  const start = await startNow();
  expect(start).toBeGreaterThan(middle - 29);

  await moments(page).nth(1).getByRole('textbox').fill('He jumped');
  await page.keyboard.press('Enter');
  // What the player still loads is none of the clips' business.
  const askedSince = async (count: number) => {
    // Counts what is newly asked for within a second. Once that is nothing, the list can be
    // emptied and what comes next put down to the clips.
    await page.waitForTimeout(1000);
    return site.asked.length - count;
  };
  await expect.poll(() => askedSince(site.asked.length)).toBe(0);
  site.asked.length = 0;
  await page.getByRole('button', { name: 'Save 3 clips' }).click();
  await page.getByRole('status').filter({ hasText: '3 clips saved' }).waitFor();
  await expect.poll(() => moments(page).filter({ hasText: 'In Queue' }).count()).toBe(3);

  const { clips } = await page.evaluate(() => strovia.getClips());
  // Saved clips are expected from late to early, the reverse of the list on the screen. The
  // button's marks end at the pressed time and reach 30 seconds back.
  const marked = [
    { from: last - 30, seconds: 30, note: null },
    { from: start, seconds: middle - start, note: 'He jumped' },
    { from: first + 1 / FPS, seconds: 5, note: null },
  ];
  expect(clips.map(({ note }) => note)).toEqual(marked.map(({ note }) => note));
  for (const [place, { from, seconds }] of marked.entries()) {
    const numbers = await filmedNumbers(clips[place]?.path ?? '');
    expect(numbers[0]).toBe(frameAt(from));
    // The first frame has to be exact, while the length may be two frames off: for five seconds,
    // 148 to 152 frames pass.
    expect(Math.abs(numbers.length - seconds * FPS)).toBeLessThanOrEqual(2);
  }
  const segments = site.asked.filter((request) => request.endsWith('.ts'));
  // Thirty seconds touch at most four segments of ten seconds, five seconds at most two; more
  // would mean that clips load what they don't need.
  expect(segments.length).toBeLessThanOrEqual(4 + 4 + 2);

  // The Editor and back: the same picture, at once and standing still, and then it plays on.
  const seen = await shownFrame(page);
  await page.getByRole('link', { name: /^Queue/ }).click();
  await page.getByRole('link', { name: 'Viewer' }).click();
  await page.getByRole('button', { name: 'Play', exact: true }).waitFor();
  expect(await shownFrame(page)).toBe(seen);
  await page.keyboard.press('Space');
  await expect.poll(() => shownFrame(page)).not.toBe(seen);

  // A save goes on when its screen is left, and a mark that nobody saves stays.
  await page.keyboard.press('Space');
  const kept = await pressBar(page, 0.6);
  await page.getByRole('button', { name: 'Clip 30s' }).click();
  await page.getByRole('button', { name: 'Save 1 clip' }).click();
  await page.getByRole('link', { name: 'Home', exact: true }).click();
  await expect.poll(async () => (await page.evaluate(() => strovia.getClips())).clips.length).toBe(4);
  await page.getByRole('link', { name: 'Viewer' }).click();
  await expect.poll(() => shownFrame(page)).toBe(frameAt(kept));
  // A second mark over the same 30 seconds, which stays unsaved and has to outlast the restart
  // below.
  await page.getByRole('button', { name: 'Clip 30s' }).click();
  // On the whole bar its grip is minutes wide: a press there goes to that time, and the mark stays as it is.
  const grip = await page.locator('.sv-marks [data-picked] [data-edge="start"]').boundingBox();
  if (!grip) throw new Error('the mark is not on the bar');
  await page.mouse.move(grip.x + 1, grip.y + 40);
  await page.mouse.down();
  await page.mouse.move(grip.x + 2, grip.y + 41);
  await page.mouse.up();
  // The mark starts at kept minus 30, so the press has to land more than a minute before that. On
  // a bar of 1080 pixels each would stand for 20 of the 21600 seconds.
  await expect.poll(async () => Number(await seekBar(page).inputValue())).toBeLessThan(kept - 90);
  // A mark may go while its edge is held: others that the pointer meets then stay as they are.
  await pressBar(page, 0.4);
  await page.getByRole('button', { name: 'Clip 30s' }).click();
  const held = await page.locator('.sv-marks [data-picked] [data-edge="start"]').boundingBox();
  if (!held) throw new Error('the other mark is not on the bar');
  await page.mouse.move(held.x + 1, held.y + 40);
  await page.mouse.down();
  // Enter on the button removes the mark by keyboard, while the mouse still holds its edge.
  await page.locator('[data-on]').getByRole('button', { name: 'Remove this clip' }).press('Enter');
  await page.mouse.up();
  await page.mouse.move(grip.x + 7, grip.y + 40);
  // boundingBox throws when several elements match, so this also shows that just one start edge is
  // left, where it was.
  expect(await page.locator('.sv-marks [data-edge="start"]').boundingBox()).toEqual(grip);
  await page.getByRole('link', { name: 'Home', exact: true }).click();
  expect(await stop()).toBe(0);
  const again = await startStrovia({ userData, env });
  await pasteLink(again.page, twitch(1));
  await again.page.getByRole('tab', { name: /^Your clips/ }).click();
  // Three clips from the first save, one from the second, and the unsaved mark.
  await expect.poll(() => moments(again.page).count()).toBe(5);
  expect(await moments(again.page).filter({ hasText: 'In Queue' }).count()).toBe(4);
  await expect.poll(() => moments(again.page).nth(1).getByRole('textbox').inputValue()).toBe('He jumped');
  await again.page.getByRole('button', { name: 'Pause' }).waitFor();
  await again.page.keyboard.press('Space');
  // From early to late, the third mark is one of the two that start 30 seconds before kept; its
  // first button goes to that start.
  await moments(again.page).nth(2).getByRole('button').first().click();
  await expect.poll(() => shownFrame(again.page)).toBe(frameAt(kept - 30));
});

test('every form of VOD plays and jumps, through expired addresses and an outage', async () => {
  const userData = await freshUserData();
  const site = await openSite(userData);
  const films = [await sharedVodFilm()];
  site.add(youtube('a'), { films, form: 'apart' });
  site.add(youtube('b'), { films, form: 'pieces' });
  // A plain file is no longer than the film, so this VOD lasts one minute.
  site.add(youtube('c'), { films, form: 'files', seconds: MINUTE });
  const growing = site.add(twitch(2), { films, growing: true, seconds: 600 });
  site.add(twitch(3), { films, picky: true });
  site.add(twitch(4), { films, refusal: '[twitch:vod] 4: Private video' });
  const clip = 'https://clips.twitch.tv/FunnyClip';
  site.add(clip, { films, seconds: MINUTE, facts: { title: 'Oh no' } });
  const { page } = await startStrovia({ userData, env: { ...site.env, STROVIA_SIGN_IN: 'luna' } });
  const home = () => page.getByRole('link', { name: 'Strovia home' }).click();

  for (const link of [youtube('a'), youtube('b'), youtube('c'), twitch(2)]) {
    await pasteLink(page, link);
    await page.getByRole('button', { name: 'Pause' }).waitFor();
    await expect.poll(() => shownFrame(page), { message: link }).toBeGreaterThan(0);
    // From here the site answers 403 to the addresses that the player was given; the jump below
    // has to show its picture all the same.
    site.expire();
    await page.keyboard.press('Space');
    await pressBar(page, 0.7);
    if (link !== twitch(2)) await home();
  }

  // A running broadcast goes on, and so does its bar.
  growing.seconds = 900;
  await expect.poll(async () => Number(await seekBar(page).getAttribute('max'))).toBeCloseTo(900, 0);

  site.isReachable = false;
  const box = await seekBar(page).boundingBox();
  await page.mouse.click((box?.x ?? 0) + (box?.width ?? 0) * 0.2, (box?.y ?? 0) + 20);
  await page.getByRole('status', { name: 'Loading' }).waitFor();
  site.isReachable = true;
  // Nothing is pressed again after the outage: the player has to carry on by itself.
  await expect.poll(() => shownFrame(page)).toBe(frameAt(Number(await seekBar(page).inputValue())));

  // What the site refuses is said at once.
  await home();
  // The look-up of this one works, but its media answer 403 to the browser's user agent.
  await pasteLink(page, twitch(3));
  await page.getByText("Couldn't play this VOD").waitFor();

  await home();
  await pasteLink(page, twitch(4));
  await page.getByText('This video is private.').waitFor();
  await page.keyboard.press('ControlOrMeta+A');
  await page.keyboard.type('nonsense');
  await page.keyboard.press('Enter');
  await page.getByText('Paste a link to a video, clip or channel').waitFor();
  await page.keyboard.press('ControlOrMeta+A');
  await page.keyboard.type(clip);
  site.line = { rate: 0.2, latency: 0 };
  await page.keyboard.press('Enter');
  await page.getByRole('progressbar', { name: 'Downloading the video' }).waitFor();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect.poll(() => readdir(join(userData, 'captures'))).toEqual([]);
  site.line = { rate: 4, latency: 0 };
  await pasteLink(page, clip);
  const downloaded = page.getByRole('progressbar', { name: 'Downloading the video' });
  await expect.poll(async () => Number(await downloaded.getAttribute('aria-valuenow'))).toBeGreaterThan(0);
  // Cuts the download after its first bytes; it has to survive two seconds without the site and
  // still end in a file named after the title.
  site.isReachable = false;
  await page.waitForTimeout(2000);
  site.isReachable = true;
  await page.getByText('Oh no.mp4').first().waitFor();
});

/*
 * Puts a VOD of twelve hours with 3,000 comments on the test site, opens it in the real window by
 * pasting its link, and prints how soon the picture stands after the paste, after presses on the
 * seek bar and after arrow keys. At last it looks for the longest gap between two pictures while
 * the pointer moves along the bar. The later steps need the VOD that the paste has opened.
 */
import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import { cleanUp, freshUserData, startStrovia } from '../tests/strovia.ts';
import { sharedVodFilm } from '../tests/vod-site/vod-film.ts';
import { startVodSite } from '../tests/vod-site/vod-site.ts';
import { print } from './print-figure.ts';

/** The second half of `npm run bench:vods`: how soon a VOD of twelve hours shows what it is asked for, on the same line. */

const HOURS = 12;
const LINK = `https://www.youtube.com/watch?v=${'a'.repeat(11)}`;
/** As much as 1,000 comments and 2,000 viewer clips: both are searched at every move of the pointer. */
const COMMENTS = 3000;

/**
 * Even steps over the whole VOD: 43,200 s / 3,000 is one every 14.4 s, so place 101 lies at 1454.4
 * s, which clockOf writes as 00:24:14.
 */
const spread = (count: number) => Array.from({ length: count }, (_, place) => (place / count) * HOURS * 3600);
const clockOf = (time: number) =>
  [time / 3600, (time / 60) % 60, time % 60].map((part) => `${Math.floor(part)}`.padStart(2, '0')).join(':');

const userData = await freshUserData();
const film = await sharedVodFilm({ height: 1080, fps: 60, rate: 6000 });
const site = await startVodSite(userData);
site.add(LINK, {
  films: [film],
  seconds: HOURS * 3600,
  comments: spread(COMMENTS).map((time, likes) => ({ text: `${clockOf(time)} what a moment`, like_count: likes })),
});
const { page } = await startStrovia({ userData, env: { ...site.env, STROVIA_SIGN_IN: 'luna' } });

/** Milliseconds until the picture stands that was asked for. */
const untilPicture = async () =>
  page.evaluate(async () => {
    const from = performance.now();
    const video = () => document.querySelector<HTMLVideoElement>('.sv-vod video');
    // Without a video the state counts as 0, so the wait also covers the time until the player
    // appears. The check for seeking matters because the old picture can still be there during a
    // jump.
    const isThere = () => (video()?.readyState ?? 0) >= HTMLMediaElement.HAVE_CURRENT_DATA && !video()?.seeking;
    while (!isThere()) await new Promise((again) => setTimeout(again, 2));
    return performance.now() - from;
  });
const median = (values: number[]) => values.toSorted((one, other) => one - other)[values.length >> 1] ?? 0;

try {
  const began = performance.now();
  // Runs yt-dlp alone on the same link, so that its time can be taken off the figure below.
  await promisify(execFile)(site.env.STROVIA_YTDLP, ['-O', '', LINK]);
  const ytDlp = performance.now() - began;
  site.line = { rate: 100, latency: 30 };
  await page.getByRole('button', { name: /link/ }).first().click();
  await page.keyboard.insertText(LINK);
  // Starts before Enter and after the text is in, so the typing is not counted.
  const pasted = performance.now();
  await page.keyboard.press('Enter');
  await untilPicture();
  print(
    "a pasted link to its picture, beyond yt-dlp's own time",
    performance.now() - pasted - ytDlp,
    'ms',
    'at most 600',
  );

  const box = await page.getByRole('slider', { name: 'Seek' }).boundingBox();
  if (!box) throw new Error('there is no seek bar');
  const jumps: number[] = [];
  for (let place = 1; place <= 15; place += 1) {
    // 7 and 16 have no common factor, so the 15 presses hit each sixteenth but the first once, far
    // from the one before: 7, 14, 5, 12, 3 and so on.
    await page.mouse.move(box.x + (box.width * ((place * 7) % 16)) / 16, box.y + 20);
    await page.mouse.down();
    jumps.push(await untilPicture());
    await page.mouse.up();
    await page.waitForTimeout(1500);
  }
  print('a press on the bar to its picture, the middle one of 15', median(jumps), 'ms', 'at most 500');

  const steps: number[] = [];
  for (let step = 0; step < 15; step += 1) {
    // Left and right take turns, so the jumps stay around one place, within what is loaded.
    await page.keyboard.press(step % 2 ? 'ArrowRight' : 'ArrowLeft');
    steps.push(await untilPicture());
    await page.waitForTimeout(200);
  }
  print('a jump within what is loaded', median(steps), 'ms', 'at most 50');

  // Not awaited here, since the page must watch its pictures while the moves below go on.
  const late = page.evaluate(async () => {
    let [last, longest] = [await new Promise(requestAnimationFrame), 0];
    // The end is worked out once, 4 s after the first picture, and does not move along with last.
    for (const end = last + 4000; last < end; ) {
      const next = await new Promise(requestAnimationFrame);
      // At 60 pictures a second a gap is about 16.7 ms, so 33 ms means that one was left out.
      longest = Math.max(longest, next - last);
      last = next;
    }
    return longest;
  });
  for (let step = 0; step < 200; step += 1) await page.mouse.move(box.x + (box.width * step) / 200, box.y + 20);
  print('the latest picture while pointing along the bar', await late, 'ms', 'at most 33');
} finally {
  await cleanUp();
  await site.close();
}

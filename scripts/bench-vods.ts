/*
 * Opens a VOD of twelve hours from the test site through the app's own calls and captures clips of
 * one and of ten minutes from it. It prints the time that the app adds to yt-dlp and to the line,
 * and how far the main process's memory peak rises. Opening comes first, since each clip needs the
 * vodId that it returns.
 */
import { execFile } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { promisify } from 'node:util';
import { cleanUp, freshUserData, startStrovia } from '../tests/strovia.ts';
import { sharedVodFilm } from '../tests/vod-site/vod-film.ts';
import { startVodSite } from '../tests/vod-site/vod-site.ts';
import { print } from './print-figure.ts';

/**
 * Times past broadcasts over a line of 100 Mbit/s and 30 ms, in 1080p60 at 6 Mbit/s: npm run bench:vods. Nothing else should
 * run on the machine meanwhile.
 */

const RATE = 100;
const PAGE = 'https://www.twitch.tv/videos/1';

const userData = await freshUserData();
const film = await sharedVodFilm({ height: 1080, fps: 60, rate: 6000 });
const site = await startVodSite(userData);
site.add(PAGE, { films: [film], seconds: 12 * 3600 });
const { page, pid } = await startStrovia({ userData, env: { ...site.env, STROVIA_SIGN_IN: 'luna' } });

const timed = async <Answer>(work: () => Promise<Answer>) => {
  const began = performance.now();
  const answer = await work();
  return { answer, ms: performance.now() - began };
};

/** The most memory that the main process has taken so far, in MB. */
const mostMemory = () => Number(/VmHWM:\s+(\d+)/.exec(readFileSync(`/proc/${pid}/status`, 'utf8'))?.[1]) / 1024;

try {
  // Measured before the line is set, to be taken off the time of opening the link.
  const ytDlp = await timed(() => promisify(execFile)(site.env.STROVIA_YTDLP, ['-O', '', PAGE]));
  site.line = { rate: RATE, latency: 30 };
  const opened = await timed(() => page.evaluate((link) => strovia.resolveLink(link), PAGE));
  if (!opened.answer.ok || opened.answer.action !== 'vod') throw new Error('the VOD was not opened');
  const { vodId } = opened.answer;
  print("opening a link, beyond yt-dlp's own time", opened.ms - ytDlp.ms, 'ms', 'at most 100');

  const clip = async (end: number, seconds: number) => {
    const { answer, ms } = await timed(() =>
      page.evaluate(([id, to, length]) => strovia.captureVod(id, to, length), [vodId, end, seconds] as const),
    );
    if (!answer.ok) throw new Error(`no clip: ${answer.reason}`);
    return ms;
  };
  // The peak never falls, so the difference at the end is what the clips added to it, and 0 if
  // earlier work had already needed more.
  const before = mostMemory();
  // Set back so that only the bytes of the next clip are counted.
  site.sent = 0;
  const minute = await clip(20_005, 60);
  // 1 Mbit/s is 125 bytes per millisecond, so the line carries 12,500. A minute at 6 Mbit/s is
  // 45,000,000 bytes and needs 3,600 ms, which do not count against the app.
  print('a clip of 60 s, beyond what its bytes need', minute - site.sent / (RATE * 125), 'ms', 'at most 500');

  await clip(30_005, 600);
  print('what a clip of ten minutes takes of memory', mostMemory() - before, 'MB', 'at most 150');
} finally {
  await cleanUp();
  await site.close();
}

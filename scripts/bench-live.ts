import { mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { childProcesses } from '../tests/child-processes.ts';
import { sharedFilm } from '../tests/live-site/film.ts';
import { startLiveSite } from '../tests/live-site/live-site.ts';
import { cleanUp, freshUserData, startStrovia } from '../tests/strovia.ts';
import { print } from './print-figure.ts';

/**
 * Times the main process's part in live streams, with six of them in 1080p60 at 6 Mbit/s, and that of the process that
 * follows their cams: npm run bench:live. Nothing else should run on the machine meanwhile. It takes six minutes, until the
 * recordings are as large as they get.
 */

const CHANNELS = ['ada', 'bob', 'cleo', 'dan', 'eve', 'finn'];
const MANY = 300;
/** Processor time is counted in these. */
const TICKS_A_SECOND = 100;

const userData = await freshUserData();
const film = await sharedFilm({ size: '1920x1080', fps: 60, rate: 6000 });
const site = await startLiveSite(userData);
for (const name of CHANNELS) site.goLive(name, { '1080p60': film });

// Cams are followed where they are known to be.
const cam = { chosen: [{ box: [0, 0, 0.25, 0.25], kind: 'boxed' }], positions: [], faces: [], updatedAt: 0 };
mkdirSync(join(userData, 'facecam'));
writeFileSync(
  join(userData, 'facecam', 'streamers.json'),
  JSON.stringify({ version: 1, streamers: Object.fromEntries(CHANNELS.map((name) => [name, cam])) }),
);

const env = { ...site.env, STROVIA_SIGN_IN: 'luna', STROVIA_LIVE_STATUS: 'on', STROVIA_NEW_CLIP_FACECAMS: 'on' };
const { page, pid } = await startStrovia({ userData, env });

/** Seconds of processor time that a process has taken so far, and those that it started and that have ended. */
const worked = (id: number) => {
  const [, fields = ''] = readFileSync(`/proc/${id}/stat`, 'utf8').split(') ');
  const [own = 0, system = 0, ended = 0, theirSystem = 0] = fields.split(' ').slice(11, 15).map(Number);
  return { own: (own + system) / TICKS_A_SECOND, ended: (ended + theirSystem) / TICKS_A_SECOND };
};

try {
  const before = site.asked.length;
  await page.evaluate(
    async ([channels, many]) => {
      const names = [...channels, ...Array.from({ length: many - channels.length }, (_, index) => `other${index}`)];
      const streamers = names.map((name) => {
        return { id: name, platform: 'twitch' as const, channel: name, name, favourite: false };
      });
      await strovia.saveAccounts({ ...(await strovia.getAccounts()), streamers });
    },
    [CHANNELS, MANY] as const,
  );
  await sleep(2000);
  print(`a look at ${MANY} streamers`, site.asked.length - before, 'requests', '3');

  const ids: string[] = [];
  for (const name of CHANNELS) {
    const { id, first } = await page.evaluate(async (streamer) => {
      const pressed = performance.now();
      const opened = await strovia.openStream(streamer);
      if (!opened.ok) throw new Error(opened.reason);
      const list = opened.url.replace(/^strovia-hls:\/\//, '/hls/');
      const lines = (await (await fetch(list)).text()).trim().split('\n');
      await (await fetch(new URL(lines.at(-1) ?? '', new URL(list, location.href)))).arrayBuffer();
      return { id: opened.id, first: performance.now() - pressed };
    }, name);
    ids.push(id);
    if (name === CHANNELS[0]) print('from opening a stream to its first segment', first, 'ms', 'at most 1500');
  }

  await sleep(15_000);
  const [follower = 0] = childProcesses(pid, 'Strovia facecams');
  const [work, following, start] = [worked(pid), worked(follower), performance.now()];
  await sleep(30_000);
  const percent = (seconds: number) => (100_000 * seconds) / (performance.now() - start);
  print('six recordings, of one core', percent(worked(pid).own - work.own), '%', 'at most 10');
  const { own, ended } = worked(follower);
  print('following their cams, of one core', percent(own - following.own), '%', 'at most 25');
  print('reading the pictures for that, of one core', percent(ended - following.ended), '%', 'at most 45');

  const capture = async (some: readonly string[]) => {
    const pressed = performance.now();
    const answer = await page.evaluate((all) => strovia.capture([...all], 30, Date.now()), some);
    if (!answer.ok) throw new Error(answer.reason);
    return performance.now() - pressed;
  };
  print('a clip of the last 30 s', await capture(ids.slice(0, 1)), 'ms', 'at most 1000');
  print('six of them at once', await capture(ids), 'ms', 'at most 2000');

  for (let minute = 0; minute < 5; minute += 1) {
    await sleep(60_000);
    await page.evaluate((all) => strovia.bufferStatus(all), ids);
  }
  const buffer = join(userData, 'buffer');
  const sizes = readdirSync(buffer).map((folder) =>
    readdirSync(join(buffer, folder)).reduce((sum, file) => sum + statSync(join(buffer, folder, file)).size, 0),
  );
  print('the largest recording on disk', Math.max(...sizes) / 1e6, 'MB', 'at most 240');
} finally {
  await cleanUp();
  await site.close();
}

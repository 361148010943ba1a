import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readdirSync, readFileSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { monitorEventLoopDelay } from 'node:perf_hooks';
import { findMoments } from '../service/highlights/find-moments.ts';
import { decodeVod, soundStartOf } from '../src/main/highlights/decoding/decode-vod.ts';
import { createSoundStore } from '../src/main/highlights/decoding/sound-store.ts';
import { readVodSegments } from '../src/main/highlights/decoding/vod-segments.ts';
import { keptFrames } from '../src/main/highlights/pictures/kept-frames.ts';
import { pictureFromKept, pictureFromVod } from '../src/main/highlights/pictures/mosaics.ts';
import { pictureOf } from '../src/main/highlights/pictures/one-picture.ts';
import { keptFilesAt, timesAround } from '../src/main/highlights/pictures/picture-times.ts';
import { inOrder } from '../src/main/highlights/pictures/workers.ts';
import { sharedVodFilm } from '../tests/vod-site/vod-film.ts';
import { startVodSite } from '../tests/vod-site/vod-site.ts';
import { print } from './print-figure.ts';

/**
 * Times how a VOD is prepared for its highlights, all but the hearing: npm run bench:highlights. It reads two hours of
 * 480p30. Nothing else should run on the machine meanwhile.
 */

const SECONDS = 7200;
const HEIGHT = 480;
const MB = 2 ** 20;
/** Names the playlist to the process that is measured: the site must not count. */
const PLAYLIST = 'BENCH_PLAYLIST';

const playlist = process.env[PLAYLIST];
if (playlist) await measure(playlist);
else await serve();

async function serve() {
  const folder = mkdtempSync(join(tmpdir(), 'bench-highlights-'));
  const site = await startVodSite(folder);
  site.add('vod', { films: [await sharedVodFilm({ height: HEIGHT, fps: 30, rate: 1400 })], seconds: SECONDS });
  const env = {
    ...process.env,
    STROVIA_USER_DATA: folder,
    [PLAYLIST]: `${site.address}/0/0/${HEIGHT}/together/index.m3u8`,
  };
  await once(spawn(process.execPath, process.argv.slice(1), { env, stdio: 'inherit' }), 'exit');
  await site.close();
  rmSync(folder, { recursive: true });
}

async function measure(url: string) {
  const folder = mkdtempSync(join(process.env.STROVIA_USER_DATA ?? tmpdir(), 'run-'));
  const { signal } = new AbortController();
  const segments = await readVodSegments({ kind: 'hls', url, height: HEIGHT }, false, signal);
  const sound = createSoundStore(join(folder, 'sound'), soundStartOf(segments, 0));
  const tools = watchTools();
  const stops = monitorEventLoopDelay({ resolution: 1 });
  const cpu = process.cpuUsage();
  stops.enable();
  const run = await timed('pictures and sound of two hours', 's', 'at most 90', async () => {
    const decoding = await decodeVod({ segments, from: 0, folder, signal, onSound: sound.push });
    await decoding.done;
    sound.end();
    await sound.read(0, 0);
    return decoding;
  });
  stops.disable();
  const { user, system } = process.cpuUsage(cpu);
  print('processor time of both FFmpeg', tools.stop(), 's', 'at most 57');
  print('memory of the larger one', tools.memory() / MB, 'MB', 'at most 120');
  print('processor time of the process that feeds them', (user + system) / 1e6, 's', 'at most 25');
  print('its memory', process.resourceUsage().maxRSS / 1024, 'MB', 'at most 300');
  print('its longest stop', stops.max / 1e6, 'ms', 'at most 50');
  print('kept frames on disk', sizeOf(run.keptFolder) / MB, 'MB', 'at most 58');
  print('frames to upload', sizeOf(run.uploadFolder) / MB, 'MB', 'some 5');
  print('an hour of sound', sizeOf(join(folder, 'sound')) / MB / 2, 'MB', 'at most 115');

  const { loud, words } = { loud: sound.loudness(0, SECONDS), words: [] };
  await timed('finding the moments', 'ms', 'at most 110', () => findMoments({ loud, words }));
  const kept = await keptFrames(run);
  const moments = Array.from({ length: 60 }, (_, place) => 100 + place * 100);
  await timed('60 pictures from kept frames', 's', 'some 4', () =>
    inOrder(moments, async (time) => {
      const files = kept && keptFilesAt(kept, timesAround(time, SECONDS));
      if (files) await pictureFromKept(files, signal);
    }),
  );
  await timed('one from the VOD', 's', 'some 0.8', () =>
    pictureFromVod({ segments, times: timesAround(3000), folder, signal }),
  );
  await timed('a picture along the VOD', 's', 'at most 1.1', () => pictureOf(segments, 3333, signal));
  await sound.close();
}

async function timed<Answer>(
  what: string,
  unit: 's' | 'ms',
  limit: string,
  work: () => Promise<Answer>,
): Promise<Answer> {
  const began = performance.now();
  const answer = await work();
  const ms = performance.now() - began;
  print(what, unit === 's' ? ms / 1000 : ms, unit, limit);
  return answer;
}

function sizeOf(folder: string): number {
  return readdirSync(folder).reduce((sum, name) => sum + statSync(join(folder, name)).size, 0);
}

/** What the programs that this process starts take. */
function watchTools() {
  const { pid } = process;
  let most = 0;
  const look = setInterval(() => {
    const children = readFileSync(`/proc/${pid}/task/${pid}/children`, 'utf8').split(' ').filter(Boolean);
    for (const child of children) {
      try {
        const [, kilobytes] = /VmHWM:\s+(\d+)/.exec(readFileSync(`/proc/${child}/status`, 'utf8')) ?? [];
        most = Math.max(most, Number(kilobytes ?? 0) * 1024);
      } catch {
        // It has just ended.
      }
    }
  }, 500);
  /** Of those that have ended, in seconds. */
  const spent = () => {
    const fields = readFileSync('/proc/self/stat', 'utf8').split(') ')[1]?.split(' ') ?? [];
    return (Number(fields[13]) + Number(fields[14])) / 100;
  };
  const before = spent();
  return {
    memory: () => most,
    stop: () => {
      clearInterval(look);
      return spent() - before;
    },
  };
}

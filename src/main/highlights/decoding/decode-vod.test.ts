import { mkdtemp, readdir, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { filmedNumbers, heardTicks } from '../../../../tests/live-site/film.ts';
import { damagedFilm } from '../../../../tests/vod-site/damaged-film.ts';
import type { SiteVod } from '../../../../tests/vod-site/site-vod.ts';
import { MINUTE, SEGMENT_SECONDS, sharedVodFilm } from '../../../../tests/vod-site/vod-film.ts';
import { startVodSite } from '../../../../tests/vod-site/vod-site.ts';
import { wavFile } from '../../captions/words/wav.ts';
import { SiteError } from '../../vods/fetching/site-errors.ts';
import { decodeVod, soundStartOf } from './decode-vod.ts';
import { SOUND_RATE } from './loudness.ts';
import { readVodSegments } from './vod-segments.ts';
import type { VodSource } from './vod-source.ts';

const FPS = 30;

async function openSite(form: SiteVod['form'], seconds: number) {
  const folder = await mkdtemp(join(tmpdir(), 'decode-'));
  const site = await startVodSite(folder);
  onTestFinished(site.close);
  const film = await sharedVodFilm();
  site.add('vod', { films: [film], form, seconds });
  let turn = 0;
  const source = (): VodSource => {
    const base = `${site.address}/${turn}/0/${film.height}`;
    const height = film.height;
    if (form === 'together') return { kind: 'hls', url: `${base}/together/index.m3u8`, height };
    if (form === 'apart') {
      return { kind: 'hls-pair', video: `${base}/video/index.m3u8`, audio: `${base}/sound/index.m3u8`, height };
    }
    const [video, audio] = [`${base}/video-pieces`, `${base}/sound-pieces`];
    return { kind: 'pieces', video, audio, pieceSeconds: 10, pieces: Math.ceil(seconds / 10), height };
  };
  const expire = () => {
    site.expire();
    turn += 1;
  };
  return { folder, source, expire };
}

test.each(['together', 'apart', 'pieces'] as const)(
  'frames and sound of a VOD whose streams come %s keep their times, and survive new addresses',
  async (form) => {
    const { folder, source, expire } = await openSite(form, 3720);
    const { signal } = new AbortController();
    const segments = await readVodSegments(source(), false, signal);
    const from = 3585;
    const soundStart = soundStartOf(segments, from);
    const chunks: Float32Array[] = [];
    let renewals = 0;
    const run = await decodeVod({
      segments,
      from,
      folder,
      signal,
      onSound: (samples) => chunks.push(samples.slice()),
      before: async ({ start }) => {
        if (start === 3620 && renewals === 0) expire();
      },
      renew: () => {
        renewals += 1;
        return readVodSegments(source(), false, signal);
      },
    });
    await run.done;
    expect(renewals).toBe(1);
    expect(run.framesDone()).toBe(true);
    expect([run.keptStart, run.firstFrame]).toEqual([3580, 358]);
    const length = chunks.reduce((sum, chunk) => sum + chunk.length, 0);
    expect(Math.abs(soundStart + length / SOUND_RATE - 3720)).toBeLessThan(0.5);
    const ticks = (await ticksIn(chunks, folder)).map((tick) => (soundStart + tick) % 1);
    expect(ticks.length).toBeGreaterThan(100);
    expect(Math.max(...ticks.map((tick) => Math.abs(tick - 0.5)))).toBeLessThan(0.2);

    // A key frame stands at the beginning of each segment: the upload shows it up to 5 s late.
    const frames = (await readdir(run.uploadFolder)).filter((name) => name.endsWith('.jpg'));
    expect(frames.length).toBeGreaterThanOrEqual(13);
    const [shown = -1] = await filmedNumbers(join(run.uploadFolder, '3.jpg'));
    const time = 5 + 10 * (run.firstFrame + 3);
    expect(Math.abs(shown / FPS - (time % MINUTE))).toBeLessThanOrEqual(5);
  },
);

test.each([
  ['in the middle', [1]],
  ['at the beginning', [0, 1]],
  ['at the end', [4, 5]],
  ['altogether', [0, 1, 2, 3, 4, 5]],
])('sound that is missing %s leaves its place free, wherever the times in the stream jump to', async (_, silent) => {
  const folder = await mkdtemp(join(tmpdir(), 'decode-'));
  const film = await damagedFilm(folder, { silent, jumps: [0, 0, 0, 300, 3600, -20] });
  const site = await startVodSite(folder);
  onTestFinished(site.close);
  site.add('vod', { films: [film], seconds: 2 * MINUTE });
  const url = `${site.address}/0/0/${film.height}/together/index.m3u8`;
  const { signal } = new AbortController();
  const segments = await readVodSegments({ kind: 'hls', url, height: film.height }, false, signal);
  const chunks: Float32Array[] = [];
  const run = await decodeVod({
    segments,
    from: 0,
    folder,
    signal,
    onSound: (samples) => chunks.push(samples.slice()),
  });
  await run.done;
  const ticks = await ticksIn(chunks, folder);
  const isSilent = (time: number) => silent.includes(Math.floor((time % MINUTE) / SEGMENT_SECONDS));
  const expected = Array.from({ length: 2 * MINUTE }, (_, second) => second + 0.5).filter((time) => !isSilent(time));
  expect(ticks.map((tick) => Math.floor(tick) + 0.5)).toEqual(expected);
  const length = chunks.reduce((sum, chunk) => sum + chunk.length, 0);
  expect(length / SOUND_RATE).toBeCloseTo(2 * MINUTE, 0);
  expect(Math.max(...ticks.map((tick) => Math.abs((tick % 1) - 0.5)))).toBeLessThan(0.2);
});

/** In the middle of every second of the film a tick is heard. */
async function ticksIn(sound: readonly Float32Array[], folder: string): Promise<number[]> {
  const path = join(folder, 'sound.wav');
  const samples = sound.flatMap((chunk) => Array.from(chunk, (sample) => sample * 32_000));
  await writeFile(path, wavFile(Int16Array.from(samples), SOUND_RATE));
  return heardTicks(path);
}

test('a VOD that ends before the wanted time starts nothing', async () => {
  const { folder, source } = await openSite('together', 600);
  const { signal } = new AbortController();
  const segments = await readVodSegments(source(), false, signal);
  const run = decodeVod({ segments, from: 600, folder, signal, onSound: () => {} });
  await expect(run).rejects.toEqual(new SiteError('the VOD has nothing from there on'));
});

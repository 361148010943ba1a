import { mkdtempSync, readdirSync, readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { RefusedError, type Rendition } from '../renditions/rendition.ts';
import type { StreamSegment } from '../renditions/segment-list.ts';

/** How many segments fit on the disk. */
const disk = { room: Number.POSITIVE_INFINITY };
vi.mock('node:fs/promises', async (original) => {
  const real = await original<typeof import('node:fs/promises')>();
  const writeFile: typeof real.writeFile = async (path, ...rest) => {
    const folder = join(String(path), '..');
    if (readdirSync(folder).length >= disk.room) throw Object.assign(new Error('ENOSPC'), { code: 'ENOSPC' });
    return real.writeFile(path, ...rest);
  };
  return { ...real, writeFile };
});

const awake = vi.hoisted(() => ({ holds: 0 }));
vi.mock('../../core/stay-awake.ts', () => ({
  holdAwake: () => {
    awake.holds += 1;
    return () => {
      awake.holds -= 1;
    };
  },
}));

vi.stubEnv('STROVIA_USER_DATA', mkdtempSync(join(tmpdir(), 'recording-')));

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  disk.room = Number.POSITIVE_INFINITY;
});
afterEach(() => void vi.restoreAllMocks());

const START = Date.UTC(2027, 0, 1);
const SECONDS = 2;

/** A quality that lists what the test says; its bytes tell which segment they are. */
function fakeRendition(quality: string) {
  const segments: StreamSegment[] = [];
  const answers = new Map<string, () => Promise<Buffer>>();
  const rendition: Rendition = {
    quality,
    targetDuration: 0.1,
    segments,
    ended: false,
    isDead: false,
    moveTo: () => {},
    refresh: async () => {},
    bytesOf: async ({ url }) => (answers.get(url) ?? (async () => Buffer.from(url)))(),
    headerAt: async () => Buffer.from('header'),
  };
  const list = (place: number, changes: Partial<StreamSegment> = {}) => {
    const url = `${quality}/${place}`;
    const start = START + place * SECONDS * 1000;
    const common = { afterBreak: false, breaks: 0, initUrl: null, isAdvertisement: false };
    segments.push({ place, number: place, url, start, duration: SECONDS, ...common, ...changes });
    return url;
  };
  return { rendition, list, answers };
}

const renew = vi.fn(async () => {});
async function record(...renditions: readonly Rendition[]) {
  const { startRecording } = await import('./recording.ts');
  const streamer = { platform: 'twitch', channel: 'luna', name: 'Luna' } as const;
  const recording = startRecording({ id: 'stream', streamer, renditions, renew, shown: Promise.resolve() });
  onTestFinished(() => recording.stop());
  const saved = () => recording.saved.map(({ file }) => readFileSync(file, 'utf8'));
  const seconds = () => recording.status.ranges.map(({ start, end }) => [(start - START) / 1000, (end - START) / 1000]);
  return { recording, saved, seconds };
}

test('a recording leaves advertisements out, and goes on after a segment that the site has lost', async () => {
  const { rendition, list, answers } = fakeRendition('720p60');
  answers.set('720p60/1', async () => Promise.reject(new RefusedError(404)));
  for (const place of [0, 1, 2]) list(place);
  for (const place of [3, 4, 5, 6, 7, 8]) list(place, { isAdvertisement: true });
  for (const place of [9, 10]) list(place);
  const { saved, seconds } = await record(rendition);
  await vi.waitFor(() => expect(saved()).toEqual(['720p60/0', '720p60/2', '720p60/9', '720p60/10']));
  // Clips reach over the lost segment, but not over the advertisements.
  expect(seconds()).toEqual([
    [0, 6],
    [18, 22],
  ]);
});

test('a line that is too slow gets the next quality, from where the first one ended', async () => {
  const [best, lower] = [fakeRendition('1080p60'), fakeRendition('720p60')];
  for (let place = 0; place < 8; place += 1) {
    best.list(place, { duration: 0.01, start: START + place * 10 });
    best.answers.set(`1080p60/${place}`, async () => {
      await new Promise((resolve) => setTimeout(resolve, 30));
      return Buffer.from(`1080p60/${place}`);
    });
    // It counts by itself.
    lower.list(place, { duration: 0.01, start: START + place * 10, place: place + 100 });
  }
  const { recording, saved } = await record(best.rendition, lower.rendition);
  await vi.waitFor(() => expect(saved()).toHaveLength(8));
  expect(saved()).toEqual([0, 1, 2, 3, 4, 5, 6, 7].map((place) => `${place < 5 ? '1080p60' : '720p60'}/${place}`));
  expect(recording.status.lowered).toBe('720p');
});

test('a quality whose address has lapsed goes on from a new one', async () => {
  const { rendition, list } = fakeRendition('720p60');
  list(0);
  let isRefused = true;
  const refresh = async () => {
    if (isRefused) throw new RefusedError(403);
  };
  renew.mockImplementationOnce(async () => {
    isRefused = false;
  });
  const { saved } = await record({ ...rendition, refresh });
  await vi.waitFor(() => expect(saved()).toEqual(['720p60/0']));
  expect(renew).toHaveBeenCalledTimes(1);
});

test('the computer may sleep once a stream brings nothing any more', async () => {
  const { rendition, list } = fakeRendition('720p60');
  list(0);
  const stream = { ...rendition, isDead: false };
  const { saved } = await record(stream);
  await vi.waitFor(() => expect(saved()).toHaveLength(1));
  await vi.waitFor(() => expect(awake.holds).toBe(1));
  stream.isDead = true;
  await vi.waitFor(() => expect(awake.holds).toBe(0));
});

test('a full disk costs the oldest minutes, then the recording, until there is room again', async () => {
  const { rendition, list } = fakeRendition('720p60');
  disk.room = 50;
  for (let place = 0; place < 80; place += 1) list(place);
  const { recording, seconds } = await record(rendition);
  await vi.waitFor(() => expect(seconds().at(-1)?.[1]).toBe(160));
  expect(seconds()[0]?.[0]).toBeGreaterThan(55);
  expect(recording.status.failure).toBeNull();

  disk.room = 0;
  list(80);
  await vi.waitFor(() => expect(recording.status.failure).toBe('disk-full'));
  const [left] = seconds();
  expect((left?.[1] ?? 0) - (left?.[0] ?? 0)).toBeGreaterThanOrEqual(60);
  disk.room = 50;
  await vi.waitFor(() => expect(recording.status.failure).toBeNull());
  expect(seconds().at(-1)?.[1]).toBe(162);
});

test('the files of a clip stay until it is whole, and all go with the stream', async () => {
  const { rendition, list } = fakeRendition('720p60');
  list(0);
  list(1);
  const { recording, saved } = await record(rendition);
  await vi.waitFor(() => expect(saved()).toHaveLength(2));
  const letGo = recording.files.hold(START, START + 1000);
  for (let place = 2; place < 160; place += 1) list(place);
  await vi.waitFor(() => expect(recording.saved.at(-1)?.start).toBe(START + 318_000));
  // The second one has gone, five minutes after its end.
  expect(saved().slice(0, 2)).toEqual(['720p60/0', expect.not.stringMatching(/\/1$/)]);
  const { folder } = recording.files;
  const stopped = recording.stop();
  expect(readdirSync(folder).length).toBeGreaterThan(100);
  letGo();
  await stopped;
  expect(() => readdirSync(folder)).toThrow();
});

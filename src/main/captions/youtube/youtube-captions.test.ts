import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const ID = 'a_b-c1d2e3F';
const PAGE = `https://youtu.be/${ID}`;
const words = [{ text: 'heard', start: 1, end: 1.5 }];
const lines = [{ start: 1, end: 2, words: ['written'] }];

/** What the addresses give; any other fails. */
const site = { tracks: {} as Record<string, unknown[]>, found: null as object | null };
const fetchCaptionTrack = vi.fn(async (address: string | null) => (address ? (site.tracks[address] ?? null) : []));
const lookUpCaptionTracks = vi.fn(async () => site.found);
vi.mock('./fetch-tracks.ts', () => ({ fetchCaptionTrack, lookUpCaptionTracks, isRefused: () => false }));

let folder = '';
let youtube: typeof import('./youtube-captions.ts');
const isKept = () => existsSync(join(folder, 'youtube-captions', `${ID}.json`));
async function restart() {
  vi.resetModules();
  vi.clearAllMocks();
  youtube = await import('./youtube-captions.ts');
}

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-youtube-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  await restart();
});
afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true, force: true });
});

test('addresses that stopped working are looked up once more, and what was fetched is kept', async () => {
  site.tracks = { words, 'new lines': lines };
  site.found = { captions: 'words', subtitles: 'new lines' };
  youtube.rememberCaptionPage(PAGE, { captions: 'words', subtitles: 'old lines' });
  const both = await Promise.all([youtube.youtubeCaptions(ID, null), youtube.youtubeCaptions(ID, PAGE)]);
  expect(both).toEqual([
    { words, lines },
    { words, lines },
  ]);
  expect(fetchCaptionTrack).toHaveBeenCalledTimes(3);
  await restart();
  expect(await youtube.youtubeCaptions(ID, null)).toEqual({ words, lines });
  expect(fetchCaptionTrack).not.toHaveBeenCalled();
});

test('with one track missing the other serves for this run alone', async () => {
  site.tracks = { words };
  site.found = { captions: 'words', subtitles: 'gone' };
  expect(await youtube.youtubeCaptions(ID, PAGE)).toEqual({ words, lines: [] });
  expect(await youtube.youtubeCaptions(ID, PAGE)).toEqual({ words, lines: [] });
  expect([lookUpCaptionTracks.mock.calls.length, isKept()]).toEqual([1, false]);
});

test('a video without captions is asked for nothing', async () => {
  youtube.rememberCaptionPage(PAGE, { captions: null, subtitles: null });
  expect([await youtube.youtubeCaptions(ID, PAGE), await youtube.youtubeCaptions('too short', PAGE)]).toEqual([
    null,
    null,
  ]);
  expect([lookUpCaptionTracks.mock.calls.length, isKept()]).toEqual([0, false]);
});

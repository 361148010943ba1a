import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { filmedNumbers, heardTicks } from '../../../../tests/live-site/film.ts';
import { damagedFilm } from '../../../../tests/vod-site/damaged-film.ts';
import { lookUpLines } from '../../../../tests/vod-site/site-vod.ts';
import { MINUTE } from '../../../../tests/vod-site/vod-film.ts';
import { startVodSite, type VodSite } from '../../../../tests/vod-site/vod-site.ts';
import { readLinkInfo } from '../../../shared/links/look-ups/link-info.ts';
import { addVod, type OpenVod } from '../open/open-vods.ts';
import { cutFromSegments } from './cut-from-segments.ts';

const FPS = 30;

let site: VodSite;
let vod: OpenVod;
beforeAll(async () => {
  const folder = await mkdtemp(join(tmpdir(), 'cut-vod-'));
  site = await startVodSite(folder);
  // From 10 to 30 s nothing is heard; at 40 s the broadcast begins anew.
  const film = await damagedFilm(folder, { silent: [1, 2], jumps: [0, 0, 0, 0, 3600, 3600] });
  const info = readLinkInfo(lookUpLines(site.add('vod', { films: [film], seconds: MINUTE }), `${site.address}/0/0`));
  const link = { platform: 'twitch', kind: 'vod', id: '1', url: 'https://www.twitch.tv/videos/1' } as const;
  vod = addVod(link, info) as OpenVod;
});
afterAll(() => site.close());

test.each([
  ['before the sound drops out', 7.2, 34],
  ['while nothing is heard', 12.2, 33],
  ['once it is back', 31.2, 44],
  ['and ends in silence', 14.2, 19],
])('a clip that begins %s has its sound where the picture has it', async (_, from, to) => {
  const folder = await mkdtemp(join(tmpdir(), 'cut-vod-'));
  const output = join(folder, 'clip.mp4');
  const shares: number[] = [];
  const options = { folder, signal: AbortSignal.timeout(60_000), onProgress: (share: number) => shares.push(share) };
  if (vod.playback.kind !== 'hls') throw new Error('it comes in segments');
  await cutFromSegments(vod, vod.playback, { from, to }, output, options);

  const numbers = await filmedNumbers(output);
  expect(numbers[0]).toBe(Math.floor(from * FPS + 0.001));
  expect(Math.abs(numbers.length - (to - from) * FPS)).toBeLessThanOrEqual(2);
  // In the middle of every second a tick is heard.
  const ticks = Array.from({ length: MINUTE }, (_, second) => second + 0.5);
  const heard = ticks.filter((time) => time > from && time < to && (time < 10 || time > 30));
  const found = heard.length > 0 ? await heardTicks(output) : [];
  expect(found.map((tick) => Math.round((tick + from) * 10) / 10)).toEqual(heard);
  expect(Math.max(...shares)).toBe(1);
});

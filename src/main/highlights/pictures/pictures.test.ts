/*
 * Checks the picture code against a local VOD site, real FFmpeg runs and, where answers must be
 * controlled, a replaced fetch. The film on the site carries readable frame numbers and repeats
 * every minute, so a test can tell from a picture which second it shows. The tests share one site
 * and one temporary folder. Tests that replace fetch restore it at their end, since the others
 * need the real one.
 */
import { mkdtemp, readdir, readFile, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import sharp from 'sharp';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { filmedNumbers } from '../../../../tests/live-site/film.ts';
import { ffmpeg, makeColourVideo } from '../../../../tests/made-media.ts';
import { MINUTE, sharedVodFilm } from '../../../../tests/vod-site/vod-film.ts';
import { startVodSite, type VodSite } from '../../../../tests/vod-site/vod-site.ts';
import type { HighlightsKey } from '../../../shared/links/vod-ids.ts';
import { readVodSegments } from '../decoding/vod-segments.ts';
import { makeStrip, stripLayout } from './make-strip.ts';
import { clipFromVod } from './mosaics.ts';
import { pictureOf } from './one-picture.ts';
import { createPictureMaker } from './picture-maker.ts';
import { keptFilesAt, nearestPlace, timesAround, timesWithin } from './picture-times.ts';

const FPS = 30;
let site: VodSite;
let folder: string;
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'pictures-'));
  site = await startVodSite(folder);
  site.add('vod', { films: [await sharedVodFilm()], seconds: 3600 });
});
afterAll(() => site.close());

/**
 * Different names give different keys for the same playlist, so the maker sees several VODs while
 * the site serves one.
 */
const vodNamed = (name: string, turn = 0) => ({
  key: `twitch:${name}` as HighlightsKey,
  playlist: `${site.address}/${turn}/0/180/together/index.m3u8`,
});

/** The second of the film that each cell of a sheet shows; the cells lie side by side. */
async function secondsIn(
  address: string,
  { width, height, columns, rows }: Record<'width' | 'height' | 'columns' | 'rows', number>,
) {
  const file = join(folder, 'sheet.jpg');
  await writeFile(file, Buffer.from(address.split(',')[1] ?? '', 'base64'));
  const cells = join(folder, `cells-${rows}`);
  const untile = `untile=${columns}x${rows}`;
  // Cuts the sheet back into its cells, one frame for each. The codec is lossless, so the numbers
  // in the cells stay readable.
  await ffmpeg('-i', file, '-vf', untile, '-c:v', 'ffv1', `${cells}.mkv`);
  expect([width, height]).toEqual([160, 90]);
  return (await filmedNumbers(`${cells}.mkv`)).map((frame) => frame / FPS);
}

test('pictures are taken where they are wanted, and a strip shows its stretch cell by cell', async () => {
  const came = new Map<number, string>();
  const missed: number[] = [];
  const maker = createPictureMaker({
    publish: (_, pictures) => {
      for (const { time, url } of pictures) came.set(time, url);
    },
    missed: (_, times) => missed.push(...times),
  });
  const vod = vodNamed('1');
  maker.want(vod, [95, 1234.5]);
  // Nothing has failed yet, so the answer is empty. That 9999 lies beyond the 3600 seconds of the
  // VOD shows later, through missed.
  expect(maker.wantFilm(vod, [30, 9999])).toEqual([]);
  await vi.waitFor(() => expect([came.size, missed]).toEqual([3, [9999]]));
  const frame = join(folder, 'frame.jpg');
  await writeFile(frame, Buffer.from(came.get(1234.5)?.split(',')[1] ?? '', 'base64'));
  // 1234.5 is 34.5 seconds into the film's repeating minute, which is frame 1035.
  expect(await filmedNumbers(frame)).toEqual([34.5 * FPS]);
  expect(maker.pictures(vod.key)).toHaveLength(3);

  const short = await maker.strip(vod, 100, 160);
  expect(short).toMatchObject({ start: 100, count: 30, interval: 2, columns: 10, rows: 3 });
  if (short)
    expect(await secondsIn(short.sheets[0] ?? '', short)).toEqual(
      Array.from({ length: 30 }, (_, cell) => (40 + 2 * cell) % MINUTE),
    );
  const long = await maker.strip(vod, 1805, 3605);
  expect(long).toMatchObject({ start: 1805, count: 60, interval: 30, columns: 10, rows: 6 });
  // Of long stretches only key frames are looked at.
  const shown = long ? await secondsIn(long.sheets[0] ?? '', long) : [];
  // How far each cell is behind its wanted second, across the turn of the minute. Wanted 35 and
  // shown 38 gives 3; a frame one second too early would give 59 and fail the limit below.
  const late = shown.map((second, cell) => (second - ((5 + 30 * cell) % MINUTE) + MINUTE) % MINUTE);
  expect(late).toHaveLength(60);
  expect(Math.max(...late)).toBeLessThan(10);

  // Four more VODs fill the places that are kept, so the first one loses its pictures.
  for (const name of ['2', '3', '4', '5']) maker.want(vodNamed(name), []);
  expect(maker.pictures(vod.key)).toEqual([]);
  maker.stopAll();
});

test('a site that says it is too much is left alone', async () => {
  const missed: number[] = [];
  const maker = createPictureMaker({ publish: () => {}, missed: (_, times) => missed.push(...times) });
  // 429 is the status for too many requests. Each call gets its own Response.
  const asked = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(null, { status: 429 }));
  maker.wantFilm(vodNamed('1'), [10]);
  await vi.waitFor(() => expect(missed).toEqual([10]));
  // Forgets the calls so far but keeps the replaced answer, so the check below counts just what is
  // asked during the pause.
  asked.mockClear();
  expect(maker.wantFilm(vodNamed('1'), [10, 20])).toEqual([10, 20]);
  expect(await maker.strip(vodNamed('1'), 0, 100)).toBeNull();
  expect(asked).not.toHaveBeenCalled();
  asked.mockRestore();
  maker.stopAll();
});

test('a highlight comes as a picture of six moments with its sound, and leaves no file', async () => {
  const { signal } = new AbortController();
  const segments = await readVodSegments({ kind: 'hls', url: vodNamed('1').playlist, height: 180 }, false, signal);
  const own = await mkdtemp(join(folder, 'clip-'));
  const span = { from: 95, to: 125 };
  // The moments lie inside the span, so the span decides what is fetched. The sound must begin at
  // 95 and last 30 seconds.
  const clip = await clipFromVod({ segments, times: timesWithin(97, 123), span, folder: own, signal });
  expect([clip.soundStart, Math.round(clip.sound.length / 16_000)]).toEqual([95, 30]);
  const mosaic = join(folder, 'mosaic.jpg');
  await writeFile(mosaic, clip.picture);
  // Each of the six tiles shrinks to a single grey pixel of one byte, so six bytes mean six tiles.
  const size = await ffmpeg('-i', mosaic, '-vf', 'untile=3x2,scale=1:1,format=gray', '-f', 'rawvideo', '-');
  expect(size).toHaveLength(6);
  // The folder was made for this clip alone, so a stretch or an MP4 copy left behind would show
  // here.
  expect(await readdir(own)).toEqual([]);
});

test('what a site sends brings no picture and no sound of this computer', async () => {
  const film = join((await sharedVodFilm()).folder, 'together', '0.ts');
  // A playlist that names a real video on this disk, sent where a segment is expected. If FFmpeg
  // followed it, a picture would come out, so each of the three ways has to reject, for both
  // containers.
  const trap = `#EXTM3U\n#EXT-X-TARGETDURATION:10\n#EXTINF:10,\n${film}\n#EXT-X-ENDLIST\n`;
  const asked = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(trap));
  const stream = { segments: [{ url: `${site.address}/trap`, start: 0, duration: 10 }], init: null };
  const { signal } = new AbortController();
  for (const container of ['ts', 'mp4'] as const) {
    const segments = { video: stream, audio: stream, together: true, container };
    const request = { segments, times: timesWithin(0, 10), span: { from: 0, to: 10 }, folder, signal };
    await expect(pictureOf(segments, 1, signal)).rejects.toThrow('FFmpeg');
    await expect(makeStrip(segments, 0, 10, signal)).rejects.toThrow('FFmpeg');
    await expect(clipFromVod(request)).rejects.toThrow('FFmpeg');
  }
  asked.mockRestore();
});

test('small pictures have the colours of the video', async () => {
  const film = join(folder, 'red.mp4');
  await makeColourVideo(film, ['red'], { seconds: 2 });
  const bytes = await readFile(film);
  // A body can be read just once, and the film is fetched for the strip and again for the picture,
  // so every call gets a new Response.
  const asked = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(new Uint8Array(bytes)));
  const stream = { segments: [{ url: `${site.address}/red`, start: 0, duration: 2 }], init: null };
  const segments = { video: stream, audio: stream, together: true, container: 'mp4' } as const;
  const { signal } = new AbortController();
  const strip = await makeStrip(segments, 0, 2, signal);
  for (const address of [await pictureOf(segments, 1, signal), strip.sheets[0]]) {
    // The first raw byte is the red of the top left pixel. A mix-up of colour ranges or matrices
    // on the way to JPEG would pull it away from 255.
    const [red = 0] = await sharp(Buffer.from(address?.split(',')[1] ?? '', 'base64'))
      .raw()
      .toBuffer();
    expect(red).toBeGreaterThan(245);
  }
  asked.mockRestore();
});

test('the moments of a picture stay inside the VOD, and find the nearest frames', () => {
  expect(timesAround(10, 100)).toEqual([0, 1, 7, 13, 19, 25]);
  // 95 + 9 and 95 + 15 pass the end, so both become 99.5, half a second before it.
  expect(timesAround(95, 100)).toEqual([80, 86, 92, 98, 99.5, 99.5]);
  expect(timesWithin(0, 60)).toEqual([5, 15, 25, 35, 45, 55]);
  // 4.5 is as far from 3 as from 6 and takes the earlier place; 4.6 is nearer to 6. Times outside
  // the list take its last or first place.
  expect([4.5, 4.6, 100, -5].map((time) => nearestPlace([0, 3, 6], time))).toEqual([1, 2, 2, 0]);
  const kept = (from: number, to: number) => {
    const times = Array.from({ length: (to - from) / 3 + 1 }, (_, place) => from + 3 * place);
    return { times, files: times.map(String) };
  };
  // The moments run from 5 to 55. Frames from 10 on begin too late for the first; frames from 3 to
  // 57 reach around them all, and 25 takes 24 rather than 27.
  expect(keptFilesAt(kept(10, 70), timesWithin(0, 60))).toBeNull();
  expect(keptFilesAt(kept(3, 57), timesWithin(0, 60))).toEqual(['6', '15', '24', '36', '45', '54']);
  // 7 seconds at 2 seconds a cell are 3.5 cells, rounded up to 4.
  expect([1800, 7].map(stripLayout)).toEqual([
    { interval: 30, cells: 60, columns: 10, rows: 6 },
    { interval: 2, cells: 4, columns: 4, rows: 1 },
  ]);
});

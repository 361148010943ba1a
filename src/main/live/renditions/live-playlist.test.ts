import { expect, test } from 'vitest';
import { readLivePlaylist } from './live-playlist.ts';
import { newSegments, type StreamSegment } from './segment-list.ts';
import { createStreamClock } from './stream-clock.ts';

const ADDRESS = 'https://site.test/luna/index.m3u8';
const playlist = (...lines: string[]) => readLivePlaylist(['#EXTM3U', ...lines, ''].join('\n'), ADDRESS);
const noon = Date.UTC(2027, 0, 1, 12);
const at = (seconds: number) => `#EXT-X-PROGRAM-DATE-TIME:${new Date(noon + seconds * 1000).toISOString()}`;

test('a playlist gives every segment its time, and marks what is an advertisement', () => {
  const { segments, targetDuration, ended } = playlist(
    '#EXT-X-TARGETDURATION:3',
    '#EXT-X-MEDIA-SEQUENCE:7',
    '#EXT-X-MAP:URI="init.mp4"',
    `#EXT-X-DATERANGE:ID="x",CLASS="twitch-stitched-ad",START-DATE="${new Date(noon + 2000).toISOString()}",DURATION=2`,
    ...['#EXTINF:2,live', 'a.m4s', at(2), '#EXTINF:2.000,live', 'b.m4s'],
    ...['#EXT-X-DISCONTINUITY', '#EXTINF:2,Amazon|1', 'c.m4s', '#EXTINF:2,live', 'https://other.test/d.m4s'],
    '#EXT-X-ENDLIST',
  );
  expect([targetDuration, ended]).toEqual([3, true]);
  expect(segments.map(({ number, start }) => [number, (start ?? 0) - noon])).toEqual([
    [7, 0],
    [8, 2000],
    [9, 4000],
    [10, 6000],
  ]);
  expect(segments.map(({ isAdvertisement }) => isAdvertisement)).toEqual([false, true, true, false]);
  expect(segments.map(({ afterBreak }) => afterBreak)).toEqual([false, false, true, false]);
  expect(segments[0]).toMatchObject({
    url: 'https://site.test/luna/a.m4s',
    initUrl: 'https://site.test/luna/init.mp4',
  });
});

test.each([
  ['leads to a file', ['#EXTINF:2,', 'file:///etc/passwd']],
  ['is encrypted', ['#EXT-X-KEY:METHOD=AES-128,URI="key"', '#EXTINF:2,', 'a.ts']],
])('a playlist that %s is refused', (_, lines) => {
  expect(() => playlist(...lines)).toThrow();
});

/** The site's list, as numbers from `first` on, whose first segment begins so many seconds after noon. */
const listed = (first: number, count: number, seconds: number) =>
  Array.from({ length: count }, (_, index) => ({
    number: first + index,
    url: `https://site.test/${first + index}.ts`,
    duration: 2,
    start: noon + (seconds + 2 * index) * 1000,
    afterBreak: false,
    initUrl: null,
    isAdvertisement: false,
  }));
const grow = (known: readonly StreamSegment[], ...list: Parameters<typeof listed>) => [
  ...known,
  ...newSegments(known, listed(...list)),
];
const placesOf = (segments: readonly StreamSegment[]) =>
  segments.map(({ place, number, breaks }) => `${place}:${number}${breaks ? ` after ${breaks}` : ''}`);

test('our own count goes on whatever the site counts', () => {
  const start = grow([], 100, 3, 0);
  expect(placesOf(grow(start, 101, 4, 2))).toEqual(['0:100', '1:101', '2:102', '3:103', '4:104']);
  // Another of the site's servers is behind.
  expect(grow(start, 98, 4, -4)).toHaveLength(3);
  // We missed some.
  expect(placesOf(grow(start, 110, 2, 20)).slice(3)).toEqual(['3:110 after 1', '4:111 after 1']);
  // The streamer's encoder has reconnected, and the site has begun anew, even with numbers that we know.
  expect(placesOf(grow(start, 100, 2, 8)).slice(3)).toEqual(['3:100 after 1', '4:101 after 1']);
});

test('where the site tells no time, all qualities get the same', () => {
  let now = noon;
  const clock = createStreamClock(() => now);
  const timeless = (first: number, count: number) =>
    clock(listed(first, count, 0).map((segment) => ({ ...segment, start: null }))).map(({ start }) => start - noon);
  expect(timeless(5, 3)).toEqual([-6000, -4000, -2000]);
  now += 2500;
  expect(timeless(6, 3)).toEqual([-4000, -2000, 0]);
  expect(timeless(4, 3)).toEqual([-8000, -6000, -4000]);
  // The encoder has reconnected and counts anew, while the playlist of another quality is still the old one.
  now += 18_000;
  expect(timeless(30, 2)).toEqual([16_500, 18_500]);
  now += 3000;
  expect(timeless(5, 2)).toEqual([20_500, 22_500]);
  expect(timeless(30, 2)).toEqual([16_500, 18_500]);
  expect(timeless(5, 3)).toEqual([20_500, 22_500, 24_500]);
});

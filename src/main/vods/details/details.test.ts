import { expect, test } from 'vitest';
import { clipWindows, quarterWindows } from './clip-windows.ts';
import { readTwitchVod } from './twitch-vod.ts';
import { readClips } from './viewer-clips.ts';

const HOUR = 3_600_000;

const game = (id: string) => ({ id, displayName: `Game ${id}`, boxArtURL: `https://pictures.test/${id}.jpg` });
const moment = (at: number, lasts: number, id: string | null, description = '') => ({
  node: {
    positionMilliseconds: at * 1000,
    durationMilliseconds: lasts * 1000,
    description,
    details: id && { game: game(id) },
  },
});
const answer = (video: object) => ({
  data: { video: { createdAt: '2027-01-01T00:00:00Z', owner: { id: '7' }, ...video } },
});
const chaptersOf = (video: object) =>
  readTwitchVod(answer(video), 1000).chapters.map(({ start, end, title }) => `${start}-${end} ${title}`);

test('chapters follow each other, a game that goes on is one, and what Twitch leaves out is missing alone', () => {
  const edges = [moment(600, 0, 'b'), moment(0, 300, 'a'), moment(300, 300, 'a'), moment(700, 900, null, 'Talk'), {}];
  expect(chaptersOf({ moments: { edges } })).toEqual(['0-600 Game a', '600-700 Game b', '700-1000 Talk']);
  expect(chaptersOf({ game: game('c') })).toEqual(['0-1000 Game c']);
  expect(chaptersOf({ game: 'changed', moments: 'too' })).toEqual([]);
  const muteInfo = {
    mutedSegmentConnection: {
      nodes: [
        { offset: 900, duration: 180 },
        { offset: 5, duration: 0 },
      ],
    },
  };
  expect(readTwitchVod(answer({ muteInfo }), 1000)).toMatchObject({ muted: [{ start: 900, end: 1000 }], ownerId: '7' });
});

test('clips are looked for in each hour of a broadcast, and in the day after it', () => {
  const now = 100 * HOUR;
  const lengths = (start: number, seconds: number) =>
    clipWindows(start, seconds, now).map(({ from, to }) => (to - from) / HOUR);
  expect(lengths(now - 3.5 * HOUR, 3 * 3600)).toEqual([1, 1, 1, 0.5]);
  expect(lengths(now - 1.5 * HOUR, 3 * 3600)).toEqual([1, 0.5]);
  expect(quarterWindows({ from: 0, to: 240_000 })).toHaveLength(4);
  expect(quarterWindows({ from: 0, to: 239_000 })).toEqual([]);
});

test("all pages of a VOD's clips are read, each clip counts once, and a refusal ends it", async () => {
  const asked: URLSearchParams[] = [];
  const clip = (id: string, views: number, video = 'v') => ({ id, video_id: video, vod_offset: 5, view_count: views });
  const ask = async (address: string) => {
    const query = new URL(address).searchParams;
    asked.push(query);
    const page = Number(query.get('after') ?? 0);
    if (page === 2) return { data: [clip('a', 5), { ...clip('x', 9), vod_offset: null }, clip('y', 9, 'other')] };
    return { data: [clip('a', 3), clip(`b${page}`, 4 + page)], pagination: { cursor: `${page + 1}` } };
  };
  const clips = await readClips(ask, [{ from: 0, to: HOUR }], '7', 'v');
  expect(clips.map(({ id, views }) => `${id} ${views}`)).toEqual(['a 5', 'b1 5', 'b0 4']);
  expect(clips[0]).toEqual({ start: 5, seconds: 30, title: '', views: 5, by: '', id: 'a' });
  expect(asked).toHaveLength(3);

  // A window with many clips is cut up after ten pages, until its parts are too short.
  asked.length = 0;
  const endless = async (address: string) => {
    asked.push(new URL(address).searchParams);
    return { data: [], pagination: { cursor: 'more' } };
  };
  await readClips(endless, [{ from: 0, to: 240_000 }], '7', 'v');
  expect(asked).toHaveLength(50);

  const refusing = () => Promise.reject(new Error('401'));
  await expect(readClips(refusing, [{ from: 0, to: HOUR }], '7', 'v')).rejects.toThrow('401');
});

/*
 * Checks the calculations behind the VOD's seek bar: the hills and their outline, what lies near a
 * time, which preview picture belongs to a time, and where tags stand. The cases work on plain
 * data without a page, mostly with a VOD of one hour, which `bumpsOf` cuts into 150 slices of 24
 * s.
 */
import { expect, test } from 'vitest';
import type { CommentMention } from '../../../../shared/vods/comment-mentions.ts';
import { previewAt } from '../pictures/previews.ts';
import { bumpLine, bumpPath, bumpsOf, heatAt, shaped } from './bumps.ts';
import { clipsNear, commentsNear } from './near.ts';
import { tagPlaces } from './tag-places.ts';

/**
 * Mentions with the same `comment` number come from one comment, which counts once however often
 * it names a place.
 */
const mention = (time: number, comment: number, likes = 0, quote = ''): CommentMention => ({
  time,
  comment,
  likes,
  quote,
});
/**
 * Each clip lasts 20 s, so its middle, which decides its slice, is 10 s after its start.
 */
const clip = (start: number, views: number) => ({ start, seconds: 20, views, title: '', by: '' });
const hour = { duration: 3600, heat: [], comments: [], clips: [] };

test('comments make the hills, else clips do, and the heat stands behind them', () => {
  expect(bumpsOf(hour)).toEqual({ front: null, replayed: null });
  expect(bumpsOf({ ...hour, clips: [clip(5, 1)], comments: [mention(5, 0)] }).front?.source).toBe('comments');
  expect(bumpsOf({ ...hour, clips: [clip(5, 1)] }).front?.source).toBe('clips');
  expect(bumpsOf({ ...hour, duration: 0, comments: [mention(5, 0)] }).front).toBeNull();
  // One comment that names the place three times is no higher than another one.
  const comments = [mention(900, 0), mention(901, 0), mention(902, 0), mention(2700, 1), mention(9999, 2)];
  // 900 s falls into slice 37 and 2700 s into slice 112, too far apart to be smoothed into each
  // other. 9999 s is past the end and is clamped into the last slice.
  const points = bumpsOf({ ...hour, comments }).front?.points ?? [];
  expect(points[37]?.value).toBeCloseTo(points[112]?.value ?? 0);
  expect(points.at(-1)?.value).toBeGreaterThan(0);
});

test('the outline stays in its box and never turns back', () => {
  // A single full slice among empty ones gives the steepest hill, where unclamped handles would
  // most easily leave the box.
  const counts = Array.from({ length: 150 }, (_, place) => (place === 75 ? 9 : 0));
  const points = shaped(counts, 3600);
  const line = bumpLine(points, 3600);
  // Without its letters the path is a flat list of x and y in turn, handles included.
  const numbers = line.replace(/[MC]/g, '').split(' ').map(Number);
  const [xs, ys] = [0, 1].map((odd) => numbers.filter((_, place) => place % 2 === odd));
  // SVG counts y downwards: 1 is the highest hill under its free margin, 30 the ground.
  expect(Math.min(...(ys ?? []))).toBe(1);
  expect(Math.max(...(ys ?? []))).toBe(30);
  expect(xs).toEqual(xs?.toSorted((one, other) => one - other));
  expect(bumpPath(points, 3600)).toMatch(/^M0 30 L0 30 C.* L100 30 Z$/);
  expect(bumpLine([], 3600)).toBe('');
});

test('what lies near a time goes by likes and views', () => {
  const mentions = [
    ...[mention(100, 0, 5, 'a'), mention(160, 1, 9, ''), mention(210, 2, 9, 'b'), mention(400, 3, 99, 'c')],
    ...[mention(110, 0, 5, 'a'), mention(110, 0, 5, 'a')],
  ];
  // Comment 0 is there three times but counts once, the empty quote is left out, and the most
  // liked mention, at 400 s, is too far away.
  expect(commentsNear(mentions, 3600, 200)).toMatchObject({
    comments: 3,
    at: 210,
    quotes: [{ quote: 'b' }, { quote: 'a' }],
  });
  expect(commentsNear(mentions, 3600, 3000)).toEqual({ comments: 0, quotes: [], at: null });
  expect(clipsNear([clip(190, 3), clip(100, 8), clip(400, 9)], 3600, 200).map(({ views }) => views)).toEqual([8, 3]);
  // A part's end is exclusive, so second 10 no longer belongs to it.
  expect(heatAt([{ start: 0, end: 10, value: 0.7 }], 10)).toBe(0);
});

// With 60 s between frames, the change is expected at 90 s, not at 60 s, and later times stay on
// the last frame.
test.each([
  [0, 'a'],
  [89, 'a'],
  [90, 'b'],
  [9000, 'b'],
])('the frame at %d s', (time, url) => {
  expect(previewAt({ kind: 'frames', interval: 60, frames: ['a', 'b'] }, time)).toEqual({ kind: 'frame', url });
});

test('a time past the last cell of a sheet shows that one', () => {
  const previews = {
    kind: 'sheets',
    interval: 10,
    width: 160,
    height: 90,
    columns: 2,
    rows: 2,
    sheets: ['a', 'b'],
  } as const;
  // A sheet holds four cells of 10 s, so 51 s is cell 5: the second one on sheet b.
  expect(previewAt(previews, 51)).toMatchObject({ url: 'b', column: 1, row: 0 });
  expect(previewAt(previews, 1e6)).toMatchObject({ url: 'b', column: 1, row: 1 });
});

test('tags stand over their highlights, beside each other where they would overlap', () => {
  const span = (start: number, end = start) => ({ start, end });
  // Two tags for the same moment share it evenly: 8 wide with a gap of 2, they reach from 91 to
  // 109 around 100.
  expect(tagPlaces([span(100), span(100), span(300, 360)], 400)).toEqual([
    { left: 91, width: 8 },
    { left: 101, width: 8 },
    { left: 300, width: 60 },
  ]);
  // A tag at the very beginning is pushed in to keep 3 free at the edge.
  expect(tagPlaces([span(0, 1)], 400)).toEqual([{ left: 3, width: 8 }]);
  // A hundred tags 8 wide would need 800 of 400, so they have to shrink and still not touch.
  const crowd = tagPlaces(
    Array.from({ length: 100 }, (_, place) => span(place * 2)),
    400,
  );
  for (const [place, { left }] of crowd.entries()) {
    const before = crowd[place - 1];
    if (before) expect(left).toBeGreaterThan(before.left + before.width);
  }
  // The last tag keeps the same margin of 3 at the far end; the fraction allows for rounding.
  const last = crowd.at(-1);
  expect((last?.left ?? 0) + (last?.width ?? 0)).toBeLessThan(397.001);
});

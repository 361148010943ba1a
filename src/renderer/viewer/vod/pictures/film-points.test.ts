import { expect, test } from 'vitest';
import type { HighlightsKey } from '../../../../shared/links/vod-ids.ts';
import { filmLook, filmTime, filmWanted } from './film-points.ts';
import { keepStrip, stripCovers, stripPictureAt, stripsOf } from './vod-strips.ts';

test.each([
  [600, 100, 105],
  [1200, 100, 90],
  [3600, 100, 120],
  [3600, 3595, 3540],
  [25, 10, null],
])('in a VOD of %d s the picture at %d s is that of %s s', (duration, time, point) => {
  expect(filmTime(time, duration)).toBe(point);
});

test('a tile waits for its own picture, and then takes the nearest', () => {
  const tiles = [60, 1000, 1010, 2000].map((time) => ({ time, span: 60 }));
  const pictures = new Map([[70, 'a']]);
  expect(filmWanted(tiles, pictures, new Set([1980]), 3600)).toEqual([1020]);
  const look = (time: number, missed = new Set<number>()) => filmLook({ time, span: 60 }, pictures, missed, 3600);
  expect(look(60)).toMatchObject({ picture: { url: 'a' }, waiting: false });
  expect(look(150)).toEqual({ picture: null, waiting: true });
  expect(look(150, new Set([180]))).toMatchObject({ picture: { url: 'a' }, waiting: false });
  expect(look(1000, new Set([1020]))).toEqual({ picture: null, waiting: false });
});

test('a strip has a cell for each of its moments', () => {
  const sheet = { kind: 'sheets', width: 160, height: 90, columns: 10, rows: 5, sheets: ['s'] } as const;
  const strip = { ...sheet, start: 100, interval: 2, count: 50 };
  expect(stripPictureAt(strip, 150.9)).toMatchObject({ column: 5, row: 2 });
  expect(stripPictureAt(strip, 200)).toBeNull();
  expect([stripCovers(strip, 99, 201), stripCovers(strip, 98, 150)]).toEqual([true, false]);
  const key = 'twitch:1' as HighlightsKey;
  for (let start = 0; start < 9; start += 1) keepStrip(key, { ...strip, start });
  expect(stripsOf(key).map(({ start }) => start)).toEqual([1, 2, 3, 4, 5, 6, 7, 8]);
});

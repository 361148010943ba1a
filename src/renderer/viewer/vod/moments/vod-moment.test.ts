import { expect, test } from 'vitest';
import { momentsToRemember, rememberedBack, shownMoments, type VodMoment } from './vod-moment.ts';

const moment = (id: number, start: number, clipId: string | null = null): VodMoment => ({
  id,
  start,
  end: start + 10,
  title: 'That one',
  frame: null,
  picture: null,
  clipId,
});
const clip = (id: string, removedAt: number | null = null) => ({ id, removedAt, note: null });

test('a saved moment stays for as long as its clip is in the library', () => {
  const moments = [moment(1, 50, 'kept'), moment(2, 20), moment(3, 5, 'removed'), moment(4, 1, 'unknown')];
  const clips = [clip('kept'), clip('removed', 7)];
  expect(shownMoments(moments, clips).map(({ id }) => id)).toEqual([2, 1]);
  expect(shownMoments(moments, null)).toHaveLength(4);
  expect(momentsToRemember(moments, clips).map(({ start, title }) => [start, title])).toEqual([
    [1, ''],
    [20, 'That one'],
    [50, ''],
  ]);
});

test('where there are too many, marks go before saved moments and new ones before old ones', () => {
  const marks = Array.from({ length: 499 }, (_, id) => moment(id, id));
  const saved = [7000, 8000, 9000].map((start) => moment(start, start, `${start}`));
  const remembered = momentsToRemember([...saved, ...marks], null);
  expect(remembered).toHaveLength(500);
  expect(remembered.at(-1)?.start).toBe(9000);
  let id = 0;
  const back = rememberedBack(remembered, () => (id += 1));
  expect(back.at(-1)).toMatchObject({ id: 500, clipId: '9000', title: '' });
});

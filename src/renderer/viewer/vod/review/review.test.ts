import { expect, test } from 'vitest';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import type { VodKey } from '../../../../shared/links/vod-ids.ts';
import { carryOver, changeWork, reviewOf, workOn } from './review.ts';
import { takenAnew, takenBy } from './taken-by.ts';

const at = (time: number): Highlight => ({ time, start: time - 10, end: time + 10, level: 'maybe' });

test('what was done with a highlight goes to its moment in the next list, wherever that stands', () => {
  const clip = { start: 40, end: 70 };
  const store = reviewOf('twitch:1' as VodKey);
  store.emit({ ...store.current(), opened: { time: 50, clip }, lastOpened: 200 });
  store.emit(changeWork(store.current(), 50, { clip, edits: { 0: '' } }));
  store.emit(changeWork(store.current(), 200, { pick: 3 }));

  const review = carryOver(store.current(), [at(900), at(50.3), at(120)]);
  expect(review.opened).toEqual({ time: 50.3, clip });
  expect(review.lastOpened).toBeNull();
  expect(workOn(review, 50.3)).toMatchObject({ clip, edits: { 0: '' } });
  expect(workOn(review, 200)).toMatchObject({ pick: 0, seen: [0] });
  expect(carryOver(review, []).opened).toBeNull();

  expect(reviewOf('twitch:1' as VodKey)).toBe(store);
  reviewOf('twitch:2' as VodKey);
  expect(reviewOf('twitch:1' as VodKey).current().opened).toBeNull();
});

test('a moment has taken a highlight when half of the shorter one lies in both', () => {
  const highlight = { start: 100, end: 160 };
  expect(takenBy(highlight, [{ start: 110, end: 130 }])).toBeDefined();
  expect(takenBy(highlight, [{ start: 151, end: 171 }])).toBeUndefined();
  const [one, other] = [at(50), at(75)];
  expect(takenAnew({ start: 40, end: 90 }, [one, other], [{ start: 40, end: 60 }])).toEqual([other]);
});

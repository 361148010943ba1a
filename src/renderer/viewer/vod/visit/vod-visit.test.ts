/*
 * Checks that a visit tells each thing once and in the form the schema accepts, and that a new
 * address maps to the right place.
 */
import { expect, test } from 'vitest';
import { VodVisitEventSchema } from '../../../../shared/reports/vod-visit.ts';
import { vodLeftTo } from './vod-left-to.ts';
import { vodVisit } from './vod-visit.ts';

/**
 * The fraction is there to be rounded: 30.4 is told as 30.
 */
const now = { saving: 0, unsaved: 1, restored: 0, clipLength: 30.4, failing: false };

test('a visit tells each thing once, in the form that the main process takes', () => {
  const visit = vodVisit({ id: 'visit-0001', openedAt: 1000, back: false });
  const failure = { cause: 'error', type: 'networkError', details: '4xx. really', status: 999 } as const;
  const events = [
    visit.failed(1500, failure, true),
    visit.started(3350),
    visit.state(now),
    visit.state({ ...now, failing: true }, 'queue'),
  ];
  for (const event of events) expect(VodVisitEventSchema.safeParse(event)).toMatchObject({ success: true });
  // Times count from openedAt: 1500 - 1000 gives 0.5 seconds, and 3350 - 1000 gives 2.35, told as
  // 2.4.
  expect(events).toMatchObject([
    { error_type: 'networkError', error_details: null, http_status: null, started: false, seconds: 0.5 },
    { seconds: 2.4 },
    { clip_length: 30, left: null },
    { left: 'queue' },
  ]);
  // This state differs from the last one told and still gives null, because the visit has been
  // left.
  expect([visit.started(5000), visit.failed(5000, failure, false), visit.state(now)]).toEqual([null, null, null]);
});

test('nothing is told twice in a row', () => {
  const visit = vodVisit({ id: 'visit-0002', openedAt: 0, back: true });
  expect(visit.state(now)).not.toBeNull();
  expect(visit.state(now)).toBeNull();
  // The state passed in stays the same; the new mark alone makes it worth telling.
  visit.marked('hand');
  expect(visit.state(now)).toMatchObject({ marked: 1, by_hand: 1 });
});

test.each([
  ['#/viewer?vod=a', 'other'],
  ['#/viewer?vod=b', 'vod'],
  ['#/viewer', 'viewer'],
  ['#/', 'home'],
  ['#/editor?clip=1', 'editor'],
])('who goes to %s has left to "%s"', (hash, left) => {
  // The VOD being left is 'a', so its own address counts as 'other' and not as another VOD.
  expect(vodLeftTo(hash, 'a')).toBe(left);
});

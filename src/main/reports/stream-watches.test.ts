/*
 * Tests how the reports of a running watch become a single stream_watched event, with fake timers
 * providing the silence after the last report. The usage tracker and the accounts are mocked, so
 * luna is the only known streamer and sent() shows the properties of the events.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { type StreamWatch, StreamWatchSchema } from '../../shared/reports/stream-watch.ts';

const trackUsage = vi.hoisted(() => vi.fn());
vi.mock('./track-usage.ts', () => ({ trackUsage }));
vi.mock('../accounts/accounts-store.ts', () => ({
  accountsNow: () => ({ streamers: [{ id: 'luna', platform: 'twitch', channel: 'luna' }] }),
}));

const watch = (fields: Partial<StreamWatch>): StreamWatch => ({
  watchId: 'a',
  streamerId: 'luna',
  watchedMs: 20_000,
  firstPictureMs: 1240,
  freezes: 1,
  freezeMs: 400,
  longestFreezeMs: 400,
  frozenMs: null,
  behindMedian: 4.26,
  behindWorst: null,
  reconnects: 0,
  recovered: 0,
  streams: 2,
  reloads: 0,
  triedAgain: 0,
  quality: '1080p60',
  auto: true,
  failed: false,
  ended: null,
  continued: false,
  ...fields,
});

let watches: typeof import('./stream-watches.ts');
// Open and ended watches live in module state, so each test imports a fresh copy. Without the
// reset, id 'a' would count as ended after the first test.
beforeEach(async () => {
  vi.useFakeTimers();
  vi.resetModules();
  trackUsage.mockClear();
  watches = await import('./stream-watches.ts');
});
const sent = () => trackUsage.mock.calls.map(([, props]) => props);

test('a watch is told of once, when it ends', () => {
  expect(watches.takeStreamWatch(watch({ watchedMs: 5000 }))).toBe(false);
  expect(watches.takeStreamWatch(watch({ ended: 'closed' }))).toBe(false);
  // The 20 seconds are those of the closing report alone, not 5 plus 20, because a report carries
  // totals.
  expect(sent()).toEqual([
    {
      site: 'twitch',
      channel: 'twitch/luna',
      seconds: 20,
      first_picture: 1.2,
      freezes: 1,
      freeze_seconds: 0.4,
      longest_freeze: 0.4,
      behind_median: 4.3,
      behind_worst: null,
      reconnects: 0,
      recovered: 0,
      quality: '1080p60',
      auto: true,
      streams: 2,
      reloads: 0,
      tried_again: 0,
      failed: false,
      ended: 'closed',
      continued: false,
    },
  ]);
  // A late report is answered with true, so that the page goes on under a new watch; a late ending
  // needs no such answer.
  expect(watches.takeStreamWatch(watch({}))).toBe(true);
  expect(watches.takeStreamWatch(watch({ ended: 'closed' }))).toBe(false);
  expect(watches.flushStreamWatches('quit')).toBe(0);
});

// In the third row, 200 ms frozen plus 100 ms of silence passes the 250 ms minimum, giving a
// second freeze and 0.4 + 0.3 = 0.7 s. In the fourth, 100 + 100 stays below it.
test.each([
  ['the time since the last report counts', { watchedMs: 9000 }, 2000, { seconds: 11, ended: 'asleep' }],
  ['but no more than 10 seconds of it', {}, 30_000, { seconds: 30 }],
  ['a freeze that goes on gets longer', { frozenMs: 200 }, 100, { freezes: 2, freeze_seconds: 0.7 }],
  ['a short one is none', { frozenMs: 100 }, 100, { freezes: 1, freeze_seconds: 0.4 }],
])('of a watch that is cut short %s', (_, fields, silence, props) => {
  watches.takeStreamWatch(watch(fields));
  vi.advanceTimersByTime(silence);
  watches.flushStreamWatches('asleep');
  expect(sent()).toEqual([expect.objectContaining(props)]);
});

test('short watches, those of removed streamers and the 25th at once tell nothing', () => {
  watches.takeStreamWatch(watch({ watchedMs: 9500, ended: 'closed' }));
  watches.takeStreamWatch(watch({ watchId: 'b', streamerId: 'gone', ended: 'offline' }));
  expect(sent()).toEqual([]);
  // With 24 watches open, w24 is ignored.
  for (let n = 0; n < 25; n++) watches.takeStreamWatch(watch({ watchId: `w${n}` }));
  expect(watches.flushStreamWatches('quit')).toBe(24);
});

test.each([{ quality: 'auto' }, { watchedMs: -1 }, { streamerId: 'a/b' }, { ended: 'gone' }, { freezes: 0.5 }])(
  'a report with %j is dropped',
  (fields) => {
    expect(StreamWatchSchema.safeParse({ ...watch({}), ...fields }).success).toBe(false);
  },
);

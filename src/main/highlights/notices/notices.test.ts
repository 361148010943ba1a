import { expect, test, vi } from 'vitest';
import type { HighlightsState } from '../../../shared/highlights/highlights-state.ts';
import type { HighlightsKey, VodId } from '../../../shared/links/vod-ids.ts';
import { createNoticeTracker } from './notice-tracker.ts';

vi.mock('../../core/translate.ts', () => ({ translate: (message: { en: string }) => message.en }));

const KEY = 'twitch:1' as HighlightsKey;
const waiting = { phase: 'waiting', progress: 0, hours: null } as const;
const done = (covers?: number, more = false, found = 1): HighlightsState => ({
  phase: 'done',
  hours: null,
  highlights: Array(found).fill({ time: 1, start: 0, end: 2, level: 'maybe' }),
  ...(covers !== undefined && { covers }),
  ...(more && { more: { phase: 'waiting', progress: 0 } }),
});

test.each<[string, boolean, [seconds: number, state: HighlightsState, asked?: true][]]>([
  [
    'after 19 s',
    false,
    [
      [0, waiting],
      [19, done()],
    ],
  ],
  [
    'after 20 s',
    true,
    [
      [0, waiting],
      [20, done()],
    ],
  ],
  ['at once', false, [[0, done()]]],
  [
    'after a stop',
    false,
    [
      [0, waiting],
      [20, { phase: 'stopped', hours: null }],
      [40, done()],
    ],
  ],
  [
    'with nothing in it',
    false,
    [
      [0, waiting],
      [40, done(undefined, false, 0)],
    ],
  ],
  [
    'that grew as the user asked',
    true,
    [
      [0, done(3600, true), true],
      [30, done(3600, true)],
      [60, done(7200)],
    ],
  ],
  [
    'that did not grow',
    false,
    [
      [0, done(3600, true), true],
      [60, done(3600)],
    ],
  ],
])('a list that comes %s is told of: %s', (_, isTold, states) => {
  const isDue = createNoticeTracker();
  const told = states.map(([seconds, state, asked = false]) => isDue(KEY, state, { asked, now: seconds * 1000 }));
  expect(told.at(-1)).toBe(isTold);
});

test('the desktop tells which VOD is ready, and a click opens it', async () => {
  const { startStandInBus } = await import('../../../platform/desktop/stand-in-bus.ts');
  const bus = await startStandInBus();
  const shown: unknown[][] = [];
  const closed: unknown[] = [];
  const SERVICE = 'org.freedesktop.Notifications';
  await bus.serve(SERVICE, ({ member, body }) => {
    if (member === 'GetCapabilities') return ['as', ['body']];
    if (member === 'CloseNotification') closed.push(body[0]);
    return member === 'Notify' ? ['u', shown.push(body)] : [''];
  });
  const { isLookingAt, onNoticeClick, showReadyNotice } = await import('./ready-notice.ts');
  const opened: VodId[] = [];
  onNoticeClick((vodId) => opened.push(vodId));
  const id = 'a-vod' as VodId;
  await showReadyNotice({ id, title: 'Night <3', uploader: 'Luna' });
  await showReadyNotice({ id, title: 'LUNA at night', uploader: 'Luna' });
  expect(shown.map((body) => body.slice(3, 5))).toEqual([
    ['Your highlights are ready', 'Luna · Night &lt;3'],
    ['Your highlights are ready', 'LUNA at night'],
  ]);
  expect(closed).toEqual([1]);
  bus.signal('/org/freedesktop/Notifications', SERVICE, 'ActionInvoked', 'us', 2, 'default');
  await vi.waitFor(() => expect(opened).toEqual([id]));

  const address = (vod: string) => `https://app.strovia.invalid/#/viewer?vod=${vod}`;
  expect(isLookingAt(id, [{ focused: true, address: address(id) }])).toBe(true);
  expect(isLookingAt(id, [{ focused: false, address: address(id) }])).toBe(false);
  expect(isLookingAt(id, [{ focused: true, address: address('another') }])).toBe(false);
  await bus.stop();
});

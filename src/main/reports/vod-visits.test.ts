import { beforeEach, expect, test, vi } from 'vitest';
import { type VodVisitEvent, VodVisitEventSchema } from '../../shared/reports/vod-visit.ts';

const trackUsage = vi.hoisted(() => vi.fn());
vi.mock('./track-usage.ts', () => ({ trackUsage }));

let visits: typeof import('./vod-visits.ts');
beforeEach(async () => {
  vi.useFakeTimers();
  vi.resetModules();
  trackUsage.mockClear();
  visits = await import('./vod-visits.ts');
});

const started = (visit: string): VodVisitEvent => ({ name: 'vod_started', visit, seconds: 1.5, back: false });
const state = (left: 'editor' | null): VodVisitEvent => ({
  name: 'vod_visit',
  visit: 'visit-01',
  back: true,
  started: false,
  failed: false,
  marked: 3,
  by_clip: 1,
  by_hand: 2,
  by_highlight: 0,
  saved: 2,
  saving: 0,
  unsaved: 1,
  restored: 0,
  clip_length: 30,
  left,
});

test('a visit tells of its first picture once, and of its end with what was done', () => {
  visits.lookUpVodPlayback((id) => (id === 'vod' ? { site: 'twitch', playback: 'hls', growing: true } : null));
  visits.reportVodVisit('vod', started('visit-01'));
  visits.reportVodVisit('vod', started('visit-01'));
  visits.reportVodVisit('vod', state(null));
  vi.advanceTimersByTime(61_260);
  visits.reportVodVisit('vod', state('editor'));
  visits.reportVodVisit('vod', started('visit-01'));
  const site = { site: 'twitch', playback: 'hls', growing: true, gone: false };
  const { name, left, ...done } = state(null) as VodVisitEvent & { name: 'vod_visit' };
  expect(trackUsage.mock.calls).toEqual([
    ['vod_started', { ...site, visit: 'visit-01', seconds: 1.5, back: false }],
    ['vod_left', { ...site, ...done, started: true, seconds: 61.3, to: 'editor' }],
  ]);
});

test('another visit and the end of the application end the open one', () => {
  visits.reportVodVisit('vod', started('visit-02'));
  visits.reportVodVisit('vod', started('visit-03'));
  expect([visits.endVodVisit('quit'), visits.endVodVisit('quit')]).toEqual([1, 0]);
  const left = trackUsage.mock.calls.filter(([name]) => name === 'vod_left').map(([, props]) => props);
  expect(left).toMatchObject([
    { visit: 'visit-02', to: 'other', started: true, failed: false, marked: 0, gone: true },
    { visit: 'visit-03', to: 'quit' },
  ]);
});

test('fields that nobody knows are not let through', () => {
  expect(VodVisitEventSchema.safeParse({ ...started('visit-04'), path: '/home/ana' }).success).toBe(false);
});

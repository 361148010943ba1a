/*
 * Drives a followed search by hand through a stubbed `strovia`: `push` plays the main process
 * telling a state, and `answer` settles the newest request. Fake timers make the wait before a
 * list shows exact. The last test needs none of this and runs the plain rule for asking again.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { HighlightsChange, HighlightsState } from '../../../../shared/highlights/highlights-state.ts';
import type { HighlightsKey, VodId } from '../../../../shared/links/vod-ids.ts';
import { dropBar } from '../glide/search-bar.ts';
import { followedSearch } from './followed-search.ts';
import { isAskedAgain } from './use-search.ts';

const hours = { left: 40, resetsAt: 0, perWeek: 50 };
const offer = { from: 0, seconds: 7200, growing: false };
const READY: HighlightsState = { phase: 'ready', hours, offer };
const DONE: HighlightsState = { phase: 'done', hours, highlights: [] };
const working = (progress: number): HighlightsState => ({ phase: 'processing', hours, progress });

const KEY = 'twitch:1' as HighlightsKey;
let push: (state: HighlightsState) => void;
let answer: (state: HighlightsState | Error) => void;
const told: string[] = [];

beforeEach(() => {
  vi.useFakeTimers();
  // The executor runs at once, so `answer` already belongs to a request when the call returns; the
  // next request replaces it.
  const answered = () =>
    new Promise<HighlightsState>((resolve, reject) => {
      answer = (state) => (state instanceof Error ? reject(state) : resolve(state));
    });
  vi.stubGlobal('localStorage', { getItem: () => null, setItem: () => {} });
  vi.stubGlobal('strovia', {
    vodHighlights: answered,
    findVodHighlights: answered,
    stopVodHighlights: answered,
    reportHighlight: async (_: VodId, { name }: { name: string }) => told.push(name),
    onVodHighlights: (listener: (change: HighlightsChange) => void) => {
      push = (state) => listener({ key: KEY, state });
      return () => {};
    },
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  // Bars are kept by key outside the search, and the tests share one key.
  dropBar(KEY);
});

const follow = () => {
  const search = followedSearch('vod' as VodId, KEY, () => 7200);
  const leave = search.follow();
  return { ...search, leave, phase: () => search.shown.current().state?.phase };
};

test('what was pushed is newer than an answer that was under way', async () => {
  const { phase, find } = follow();
  push(working(0.1));
  // Settles the question that `follow` asked, but the push has raised `updates` since, so READY is
  // dropped.
  answer(READY);
  await vi.advanceTimersByTimeAsync(0);
  expect(phase()).toBe('processing');
  const asked = find({ kind: 'free', length: 7200 });
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  answer(new Error('offline'));
  expect(await asked).toBe(false);
  expect(warn).toHaveBeenCalledOnce();
  expect(phase()).toBe('processing');
});

test('a list waits until its bar has run full, and nothing stops it then', async () => {
  const { phase, shown, stop } = follow();
  push(working(0.5));
  const bar: number[] = [];
  for (let second = 0; second < 30; second += 1) {
    await vi.advanceTimersByTimeAsync(1000);
    bar.push(shown.current().drawn?.shown ?? 0);
  }
  expect(bar).toEqual(bar.toSorted((one, other) => one - other));
  push(working(0.3));
  // The state carries the bar's value, not the raw figure: 0.5 * 0.8242 = 0.4121, which the lower
  // 0.3 doesn't pull back.
  expect(shown.current().state).toMatchObject({ progress: expect.closeTo(0.5 * 0.8242, 3) });
  push(DONE);
  told.length = 0;
  // The list is held by now, so no request goes out and no stop is reported.
  expect(await stop()).toBe(false);
  // With an eighth of the bar or more to go, closing is capped at 1000 ms, and FINISHED_AFTER_MS
  // adds 120: at 1100 the list is still held, at 1120 it shows.
  await vi.advanceTimersByTimeAsync(1100);
  expect(phase()).toBe('processing');
  expect(told).toEqual([]);
  await vi.advanceTimersByTimeAsync(20);
  expect(phase()).toBe('done');
  expect(told).toEqual(['highlights_shown']);
});

test('a broadcast that was too short is asked for again as it grows, three times', () => {
  const asked: number[] = [];
  // 90 and 119 are too short, 125 comes less than 10 seconds after 120, and 150 and 900 come after
  // three were asked.
  for (const length of [90, 119, 120, 125, 130, 140, 150, 900]) if (isAskedAgain(asked, length)) asked.push(length);
  expect(asked).toEqual([120, 130, 140]);
});

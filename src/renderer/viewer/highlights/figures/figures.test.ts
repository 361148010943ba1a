/*
 * Checks how an offer is weighed against the week's hours, how hours and weeks are counted, and
 * what box and progress a search state shows. The offer cases go through offerView and then
 * offerTakes, as the second works from what the first returns.
 */
import { expect, test } from 'vitest';
import type { HighlightsState, WeeklyHours } from '../../../../shared/highlights/highlights-state.ts';
import { offerTakes, offerView } from './offer.ts';
import { searchBox, searchProgress } from './search-box.ts';
import { hoursLeftShown, minutesLeft, nextWeekStart } from './weekly-hours.ts';

/**
 * `left` is in hours while offers are in seconds: 0.7 becomes 2520.
 */
const week = (left: number): WeeklyHours => ({ left, resetsAt: 0, perWeek: 50 });
const HOUR = 3600;

// The last column holds the seconds found, the seconds charged and whether it goes beyond what is
// left. A part is a multiple of 600 and may exceed the rest: in the first row 5400 are searched
// for 2520. 'saved' gets the grace whatever its length, 'free' is charged no more than is left,
// and 0.0002 hours are 0.72 s, which counts as none.
test.each([
  [3 * HOUR, 0.7, undefined, { kind: 'part', left: 2520, part: 5400, upTo: 5400 }, [5400, 2520, true]],
  [20_000, 2, undefined, { kind: 'part', part: 10_200 }, [10_200, 7200, true]],
  [10_000, 2, undefined, { kind: 'grace', left: 7200 }, [10_000, 7200, true]],
  [2 * HOUR, 1, 'saved', { kind: 'grace' }, [7200, 3600, true]],
  [3 * HOUR, 32, undefined, { kind: 'fits' }, [10_800, 10_800, false]],
  [3 * HOUR, 0.0002, undefined, { kind: 'none' }, [10_800, 0, false]],
  [3 * HOUR, 1, 'free', { kind: 'clips', left: 3600 }, [10_800, 3600, false]],
] as const)('%d s of a VOD with %d hours left, way %s', (seconds, left, way, view, [found, charged, grace]) => {
  const seen = offerView({ from: 0, seconds, growing: false, ...(way && { way }) }, week(left));
  expect(seen).toMatchObject(view);
  expect(offerTakes(seen)).toEqual({ seconds: found, charged, grace });
});

test('an account without a limit is offered the whole, and the next stretch counts from where the last one ended', () => {
  const offer = { from: 5400, seconds: 3 * HOUR, growing: false };
  // No limit goes before the hours, so even 0 left doesn't make this 'none'. The length is 10,800
  // - 5400.
  expect(offerView(offer, { ...week(0), unlimited: true })).toEqual({ kind: 'free', length: 5400 });
  expect(offerView(offer, week(0.7))).toMatchObject({ kind: 'grace', length: 5400 });
});

test('few hours are shown in whole minutes, and come back on Monday', () => {
  expect([5, 5.01, -0.2].map((left) => hoursLeftShown(week(left)))).toEqual([5, null, 0]);
  // 0.0166 hours are 0.996 minutes and give 0: a minute that isn't full doesn't count.
  expect([0, 0.0166, 0.35, 2.05].map(minutesLeft)).toEqual([0, 0, 21, 123]);
  const monday = Date.UTC(1970, 0, 5);
  // The epoch began on a Thursday, so the next Monday is 5 January; 5 ms into that Monday, the
  // next start is already the 12th.
  expect(nextWeekStart(0)).toBe(monday);
  expect(nextWeekStart(monday + 5)).toBe(Date.UTC(1970, 0, 12));
});

const hours = week(9);
// The boolean is the `pushed` flag. The same waiting state shows as not waiting with progress 0
// without it, and as waiting with no progress with it; a setup waits even without it.
test.each<[string, HighlightsState, boolean, object | null, number | null]>([
  ['an answer', { phase: 'waiting', hours, progress: 0 }, false, { waiting: false }, 0],
  ['a push', { phase: 'waiting', hours, progress: 0 }, true, { waiting: true }, null],
  ['a setup', { phase: 'waiting', hours, progress: 0, setup: 0.3 }, false, { waiting: true, setup: 0.3 }, null],
  ['a check', { phase: 'checking', hours, progress: 0.2 }, true, { checking: true, waiting: false }, null],
  ['work here', { phase: 'processing', hours, progress: 0.4 }, true, { own: true, hoursLeft: null }, 0.4],
  ['work without hours', { phase: 'processing', hours: null, progress: 0.4 }, true, null, null],
  [
    'more',
    { phase: 'done', hours, highlights: [], more: { phase: 'finding', progress: 0.4 } },
    true,
    { own: false },
    0.4,
  ],
  ['a list', { phase: 'done', hours, highlights: [] }, true, null, null],
  ['no net', { phase: 'failed', hours, failure: 'offline' }, true, { kind: 'failed', offline: true }, null],
])('what shows of %s', (_, state, pushed, box, progress) => {
  const shown = searchBox(state, pushed);
  // objectContaining lets a box have more fields than its row names, while a null row passes only
  // where there is no box at all.
  expect(shown).toEqual(box && expect.objectContaining(box));
  expect(searchProgress(shown)).toBe(progress);
});

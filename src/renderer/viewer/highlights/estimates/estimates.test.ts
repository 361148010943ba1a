/*
 * Checks the time estimates with worked numbers: the usual times by length, what earlier searches
 * teach, the pace of a running search, and how steadily minutes are told. Durations are in
 * seconds, the clock is in milliseconds.
 */
import { expect, test } from 'vitest';
import { findingShare } from '../glide/search-bar.ts';
import { learnedRate, parseRates } from './learned-rates.ts';
import { type SteadyMinutes, steadyMinutes } from './steady-minutes.ts';
import { captionsLeft, findingLeft } from './time-left.ts';
import { usualCaptions, usualFinding } from './usual-times.ts';

// At 150 s an hour 600 s would give 25, so the least of 30 holds, with one caption of 4 s: 30 / 34
// = 0.8824. At ten hours the captions are capped at 180 s.
test.each([
  [600, 30, 4, 0.8824],
  [7200, 300, 64, 0.8242],
  [10_800, 450, 96, 0.8242],
  [36_000, 1500, 180, 0.8929],
])('a VOD of %d s usually takes %d s to search and %d s to caption', (duration, finding, captions, share) => {
  expect(usualFinding(duration, [])).toBe(finding);
  expect(usualCaptions(duration, [])).toBe(captions);
  expect(findingShare(duration, false, { finding: [], captions: [] })).toBeCloseTo(share, 4);
});

test('only sound rates are learned from, and their middle counts', () => {
  expect(parseRates({ version: 1, rates: [200, 100, 300, 0, -5, 'x'] })).toEqual([200, 100, 300]);
  expect(parseRates({ version: 2, rates: [200] })).toEqual([]);
  expect(learnedRate([400, 100, 200])).toBe(200);
  expect(learnedRate([100, 200])).toBe(150);
  expect(learnedRate([])).toBeNull();
});

test('a search goes by its own pace once that is known', () => {
  const search = {
    duration: 7200,
    rates: [],
    own: true,
    run: { at: 0, progress: 0.1 },
    progress: 0.3,
    measured: undefined,
  };
  // 0.2 of the search in 60 s makes 300 s for the whole, of which 0.7 is left. After 20 s no pace
  // is known yet, but the usual 300 s gives the same 210.
  expect(findingLeft(search, 60_000).left).toBeCloseTo(210);
  expect(findingLeft(search, 20_000)).toEqual({ left: 210, slower: false });
  // Only 0.1 in 60 s makes 600 s, more than 1.5 times the usual 300.
  expect(findingLeft({ ...search, run: { at: 0, progress: 0.2 } }, 60_000)).toMatchObject({ slower: true });
  // With none ready, 10 * 4 - 12 = 28. With 4 ready their average counts, 5 s and then 9 s, and
  // only the latter is above the slow mark of 8.
  const captions = { ready: 0, of: 10, started: 0, since: 0, last: 0 };
  expect(captionsLeft(captions, 12_000, [])).toEqual({ left: 28, slower: false });
  expect(captionsLeft({ ...captions, ready: 4 }, 20_000, [])).toEqual({ left: 30, slower: false });
  expect(captionsLeft({ ...captions, ready: 4 }, 36_000, [])).toEqual({ left: 54, slower: true });
});

test('the minutes shown fall at once and rise only after a while', () => {
  const estimates = [600, 840, 960, 960, 1000, 1020, 960, 940, 540];
  // Each result feeds the next call. 840 s is 14 minutes, under the 15 that a rise from 10 needs;
  // 960 s starts the wait at minute 2, and three minutes later the lowest since then, 16, is told.
  let said: SteadyMinutes | null = null;
  const shown = estimates.map((left, minute) => {
    said = steadyMinutes(said, { left, slower: false }, minute * 60_000);
    return said.minutes;
  });
  expect(shown).toEqual([10, 10, 10, 10, 10, 16, 16, 16, 9]);
});

/*
 * Checks the guess of the time left against worked cases of pace, fetching and missing pieces,
 * each given in seconds and turned into ms for the call.
 */
import { expect, test } from 'vitest';
import { highlightsTimeLeft } from './time-left.ts';

/** In seconds of working time; pieces of 600 s each. */
const at = (...moments: number[]) => moments.map((moment) => ({ at: moment * 1000, seconds: 600 }));

// The steady pace: 180 s for 1200 s of VOD is 0.15, so the remaining 5400 s take 810, less 20
// since the last piece, plus 30 for the finding: 820.
test.each([
  ['a steady pace', 10, at(110, 170, 290), 7200, 1800, 310, null, 820],
  ['a slow line', 10, at(110, 170, 290), 7200, 1800, 310, 1200, 1620],
  ['a line that is fast enough', 10, at(110, 170, 290), 7200, 1800, 310, 3600, 820],
  ['pieces that became faster', 0, at(60, 120, 180, 200, 220, 240), 7200, 3600, 240, null, 246],
  ['pieces that became slower', 0, at(20, 40, 60, 120, 180, 240), 7200, 3600, 240, null, 390],
  ['all is heard', 10, at(110, 170, 290), 1800, 1800, 302, null, 18],
  ['one piece', 0, at(300), 1800, 600, 400, null, 530],
  ['nothing is heard', 0, [], 1800, 0, 400, null, null],
])('%s', (_, began, pieces, toHear, heard, now, fetched, left) => {
  const fetch = fetched === null ? null : { done: fetched, total: 7200, since: 10_000 };
  const progress = { toHear, heard, began: began * 1000, pieces, fetch, now: now * 1000 };
  const seconds = highlightsTimeLeft(progress);
  // Lets null through, which Math.round would turn into 0.
  expect(seconds && Math.round(seconds)).toBe(left);
});

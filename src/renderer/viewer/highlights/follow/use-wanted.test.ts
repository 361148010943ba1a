/*
 * Checks what `wantedHighlights` tells a stubbed `strovia` once its delay has passed on fake
 * timers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import type { VodId } from '../../../../shared/links/vod-ids.ts';
import { wantedHighlights } from './use-wanted.ts';

const told: unknown[] = [];
beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('strovia', { highlightsWanted: async (_: VodId, wanted: unknown) => told.push(wanted) });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/**
 * New objects on every call, so rows of an earlier list can only be matched by their time.
 */
const list = (): Highlight[] => [50, 10, 90].map((time) => ({ time, start: time - 5, end: time + 5, level: 'maybe' }));

test('only highlights that are there are wanted, and they stay so when the same list comes again', () => {
  const wanted = wantedHighlights('vod' as VodId);
  const settle = () => vi.advanceTimersByTime(200);
  wanted.change({ found: null });
  settle();
  expect(told).toEqual([]);
  const found = list();
  // Places count in `found`, not in the rows: 10 is at 1 and 90 at 2.
  wanted.change({ found, rows: found.slice(1) });
  settle();
  const rows = [
    { place: 1, time: 10 },
    { place: 2, time: 90 },
  ];
  expect(told).toEqual([rows]);
  const again = list();
  wanted.change({ found: again });
  settle();
  expect(told).toEqual([rows]);
  // The opened one comes first, though `rows` still holds the objects of the earlier list.
  wanted.change({ opened: again[2] ?? null });
  settle();
  expect(told.at(-1)).toEqual([rows[1], rows[0]]);
  // Goes out at once, without `settle`.
  wanted.end();
  expect(told.at(-1)).toEqual([]);
});

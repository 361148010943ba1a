/*
 * Checks the event builders and the search visit against the shared schema as well as against
 * expected values. The first test feeds one listed highlight through the builders; the second
 * leads a visit through a row of states, handing each result to the next call. Collecting the
 * events that the schema refuses and expecting an empty list makes a failure show the offending
 * event itself.
 */
import { expect, test } from 'vitest';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import type { HighlightsState } from '../../../../shared/highlights/highlights-state.ts';
import { HighlightUsageEventSchema } from '../../../../shared/highlights/usage-events.ts';
import { captionStyleEvent, captionUsedEvent, clippedEvent, openedEvent, undoneEvent } from './highlight-events.ts';
import { newSearchVisit, offerPressed, seeState, stoppedEvent } from './search-events.ts';

/** What a strict record lets through: one field too many would lose the event without a sign. */
const isTold = (event: unknown) => HighlightUsageEventSchema.safeParse(event).success;

/**
 * The end of 120.04 is uneven on purpose of rounding: against a clip end of 130 it leaves 9.96,
 * which is told as 10.
 */
const highlight: Highlight = { time: 100, start: 90, end: 120.04, level: 'likely' };
const listed = { highlight, index: 2, count: 7 };
/**
 * Each number lies above the limit of 10, and the text differs from the written words only by
 * spaces, so it must still count as written.
 */
const take = { pick: 12, count: 15, seen: 20, text: ' Wow  ', written: 'Wow' };

test('a highlight is told with its place in the whole list and with what became of it', () => {
  const clipped = clippedEvent(listed, { start: 87.66, end: 130 }, take, 'next');
  expect(clipped).toMatchObject({ place: 3, of: 7, startMoved: -2.3, endMoved: 10, caption: 'written', seconds: 42.3 });
  expect(clipped).toMatchObject({ choice: 10, choices: 10, seen: 10 });
  expect(clippedEvent(listed, highlight, { ...take, text: '  ' }, 'stay')).toMatchObject({ caption: 'none' });
  const events = [
    clipped,
    openedEvent(listed, 'arrows', false),
    undoneEvent(listed, 1000, 'keys', 3450),
    captionStyleEvent(listed, 'detailed'),
    captionUsedEvent(listed, 'copied', { ...take, pick: 0, count: 0, seen: 1 }),
  ];
  expect(events.filter((event) => !isTold(event))).toEqual([]);
});

test('each step of a search is told once in a visit', () => {
  const hours = { left: 4, resetsAt: 0, perWeek: 50 };
  const offer = { from: 0, seconds: 10_800, growing: false };
  const captions = { ready: 1, of: 3, started: 0, since: 0, last: 0, here: true } as const;
  // The first offer is still being checked and must stay untold. The last starts at 5400 instead
  // of 0, which gives it a tag of its own, so it is told besides the earlier one.
  const states: HighlightsState[] = [
    { phase: 'ready', hours, offer: { ...offer, way: 'checking' } },
    { phase: 'ready', hours, offer },
    { phase: 'processing', hours, progress: 0.5 },
    { phase: 'processing', hours, progress: 0, captions },
    { phase: 'failed', hours, failure: 'gone' },
    { phase: 'limit', hours, limit: 'hours', hoursNeeded: 3 },
    { phase: 'done', hours, highlights: [highlight], offer: { ...offer, from: 5400 } },
  ];
  let visit = newSearchVisit(0);
  // Each state is passed twice with the same time. The second pass must add nothing, or the list
  // of names below would hold repeats.
  const told = states.flatMap((state, place) =>
    [1, 2].flatMap(() => {
      const seen = seeState(visit, state, true, place * 1000);
      visit = seen.visit;
      return seen.events;
    }),
  );
  expect(told.filter((event) => !isTold(event))).toEqual([]);
  expect(told.map(({ name }) => name)).toEqual([
    'highlights_offer_shown',
    'highlights_limit_shown',
    'highlights_failed',
    'highlights_limit_shown',
    'highlights_offer_shown',
    'highlights_shown',
  ]);
  // The done state is seventh and so comes at 6000 ms, 6 seconds into the visit. Captions first
  // came with the fourth state at 3000, which leaves 3 seconds; the number ready is null because
  // the done state brings no `waited`.
  expect(told.at(-1)).toMatchObject({ from: 'here', waited: 6, captionsWaited: 3, captionsReady: null, captionsOf: 3 });
  // A press with no known time of showing must still make a valid event.
  expect(isTold(offerPressed({ kind: 'free', length: 99.5 }, false, null, 0))).toBe(true);
  expect(stoppedEvent({ phase: 'processing', hours, progress: 0.42 })).toMatchObject({ progress: 0.42, own: true });
  expect(isTold(stoppedEvent({ phase: 'processing', hours, progress: 0, captions }))).toBe(true);
});

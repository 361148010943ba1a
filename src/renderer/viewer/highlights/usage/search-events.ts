/*
 * Turns the successive states of a search into usage events and keeps each from being told twice
 * in one visit. The caller starts with `newSearchVisit`, passes each state to `seeState`, and must
 * carry the returned visit into the next call, since nothing is stored here. `seeState` first
 * notes what the state adds to the visit, then lets `dueEvents` name the candidates and drops
 * those whose tag was reported before. `offerPressed` and `stoppedEvent` stand apart from this:
 * they answer a press and are not filtered by tag.
 */
import type { DoneState, HighlightsState } from '../../../../shared/highlights/highlights-state.ts';
import { clamp01 } from '../../../../shared/highlights/progress.ts';
import type { HighlightUsageEvent } from '../../../../shared/highlights/usage-events.ts';
import { type OfferView, offerTakes, offerView } from '../figures/offer.ts';
import { searchBox } from '../figures/search-box.ts';
import { sinceSeconds, tenths } from './report.ts';

/** What is told of a search; most of it once for each time that the VOD is opened. */

interface SearchVisit {
  /** When it began, in ms. */
  readonly at: number;
  /** Who was seen at work. */
  readonly saw: { readonly here: boolean; readonly elsewhere: boolean };
  /**
   * Tags from `dueEvents`, such as `shown` or `offer 0`. A different number or kind in the tag
   * makes it a new event.
   */
  readonly reported: ReadonlySet<string>;
  /**
   * When an offer fit to be told was first seen, in ms; `offerPressed` counts its wait from such a
   * time.
   */
  readonly offerAt: number | null;
  /** When captions were first seen being written, and how many were awaited. */
  readonly captions: { readonly at: number; readonly of: number } | null;
}

export const newSearchVisit = (at: number): SearchVisit => ({
  at,
  saw: { here: false, elsewhere: false },
  reported: new Set(),
  offerAt: null,
  captions: null,
});

const offered = (view: OfferView) => {
  const { seconds, charged, grace } = offerTakes(view);
  return { seconds: Math.round(seconds), charged: Math.round(charged), grace };
};

/**
 * The order matters: `seconds` comes after the spread and replaces the value from `offered`, so
 * this event carries the length of the view, while `offerPressed` keeps what the offer takes.
 */
const offerShown = (view: OfferView, next: boolean): HighlightUsageEvent => ({
  name: 'highlights_offer_shown',
  fit: view.kind === 'fits' ? 'whole' : view.kind,
  next,
  ...offered(view),
  seconds: Math.round(view.length),
  left: 'left' in view && view.left !== null ? Math.round(view.left) : null,
});

/**
 * Without a known `offerAt` the wait is counted from `now` and comes out as 0.
 */
export const offerPressed = (
  view: OfferView,
  next: boolean,
  offerAt: number | null,
  now: number,
): HighlightUsageEvent => ({
  name: 'highlights_offer_pressed',
  how: view.kind === 'part' ? 'part' : 'whole',
  next,
  ...offered(view),
  waited: sinceSeconds(offerAt ?? now, now),
});

/**
 * Captions in the state mean that the finding itself is over, so progress is 1 and `own` is false.
 * Without them the state's own progress is used, or 0 where it has none or there is no state.
 */
export function stoppedEvent(state: HighlightsState | null): HighlightUsageEvent {
  const captions = state?.phase === 'processing' ? state.captions : undefined;
  return {
    name: 'highlights_stopped',
    progress: captions ? 1 : state && 'progress' in state ? clamp01(state.progress) : 0,
    own: !captions && state?.phase === 'processing',
    captionsReady: captions?.ready ?? null,
    captionsOf: captions?.of ?? null,
  };
}

function listShown(visit: SearchVisit, state: DoneState, now: number): HighlightUsageEvent {
  const levels = (level: string) => state.highlights.filter((highlight) => highlight.level === level).length;
  const { captions, saw } = visit;
  // The state's own measure of the wait goes first; otherwise it is the time since this visit
  // first saw captions. Seen at 3000 and done at 6000, that gives 3 seconds. If the visit saw
  // none, it stays null even when the state has a measure.
  const waited = captions && (state.waited ?? { ms: now - captions.at, ready: null, of: captions.of });
  return {
    name: 'highlights_shown',
    count: state.highlights.length,
    veryLikely: levels('very-likely'),
    likely: levels('likely'),
    maybe: levels('maybe'),
    from: saw.here ? 'here' : saw.elsewhere ? 'elsewhere' : 'saved',
    waited: sinceSeconds(visit.at, now),
    finder: state.rough ? 'rough' : (state.finder ?? 'ai'),
    captionsWaited: waited ? Math.max(0, tenths(waited.ms / 1000)) : null,
    captionsReady: waited?.ready ?? null,
    captionsOf: waited?.of ?? null,
  };
}

/** What is due for a state, each with the tag by which it is told only once. */
function dueEvents(visit: SearchVisit, state: HighlightsState, pushed: boolean, now: number) {
  const due: [tag: string, event: HighlightUsageEvent][] = [];
  const offer = offerToTell(state);
  if (offer) due.push([`offer ${offer.from}`, offerShown(offerView(offer, offer.hours), state.phase === 'done')]);
  if (state.phase === 'done') due.push(['shown', listShown(visit, state, now)]);
  // These two phases have only the offer and the list to tell, so `searchBox` is not asked about
  // them.
  if (state.phase === 'done' || state.phase === 'ready') return due;
  const box = searchBox(state, pushed);
  const limit = { name: 'highlights_limit_shown', hoursLeft: null, hoursNeeded: null } as const;
  if (state.phase === 'limit') {
    const hours = { hoursLeft: state.hours?.left ?? null, hoursNeeded: state.hoursNeeded };
    due.push([`limit ${state.limit}`, { ...limit, ...hours, limit: state.limit } as HighlightUsageEvent]);
  } else if (state.phase === 'failed' && box) {
    // A failure is told only if `searchBox` has a box for it, whereas a limit above is told
    // regardless.
    due.push([`failed ${state.failure}`, { name: 'highlights_failed', failure: state.failure }]);
  } else if (box?.kind === 'working' && box.hoursLeft !== null) {
    due.push(['near', { ...limit, limit: 'near', hoursLeft: box.hoursLeft }]);
  }
  return due;
}

/**
 * An offer still being checked is left out, so neither its event nor `offerAt` comes before it is
 * settled.
 */
const offerToTell = (state: HighlightsState) =>
  (state.phase === 'ready' || state.phase === 'done') && state.hours && state.offer && state.offer.way !== 'checking'
    ? { ...state.offer, hours: state.hours }
    : null;

/** The visit after a state, and what is to be told of it. */
export function seeState(
  visit: SearchVisit,
  state: HighlightsState,
  pushed: boolean,
  now: number,
): { readonly visit: SearchVisit; readonly events: readonly HighlightUsageEvent[] } {
  const captions = state.phase === 'processing' ? state.captions : undefined;
  // Processing without captions counts as work done here; once there are captions, their `here`
  // decides.
  const isHere = state.phase === 'processing' && (!captions || captions.here === true);
  const isElsewhere = state.phase === 'finding' || (captions !== undefined && !captions.here);
  // What was seen stays seen: the flags only turn true, and the first times are kept when later
  // states come.
  const seen: SearchVisit = {
    ...visit,
    saw: { here: visit.saw.here || isHere, elsewhere: visit.saw.elsewhere || isElsewhere },
    captions: visit.captions ?? (captions ? { at: now, of: captions.of } : null),
    offerAt: visit.offerAt ?? (offerToTell(state) ? now : null),
  };
  // `dueEvents` gets the updated visit, so that the list can count what this very state showed,
  // but the tags are checked against those reported before it.
  const due = dueEvents(seen, state, pushed, now).filter(([tag]) => !visit.reported.has(tag));
  // The new tags go into a fresh set, leaving the visit that was passed in as it was.
  return {
    visit: due.length ? { ...seen, reported: new Set([...visit.reported, ...due.map(([tag]) => tag)]) } : seen,
    events: due.map(([, event]) => event),
  };
}

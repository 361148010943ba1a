import type { HighlightsState } from '../../../../shared/highlights/highlights-state.ts';
import type { HighlightsKey, VodId } from '../../../../shared/links/vod-ids.ts';
import { type Store, storeOf } from '../../../stores/store.ts';
import { noteWeekHours } from '../../../stores/weekly-hours.ts';
import { keepRate, loadRates } from '../estimates/learned-rates.ts';
import { captionRate, findingRate } from '../estimates/search-rates.ts';
import { type SteadyMinutes, steadyMinutes } from '../estimates/steady-minutes.ts';
import type { SearchRun, TimeLeft } from '../estimates/time-left.ts';
import type { OfferView } from '../figures/offer.ts';
import { endsTheRun } from '../figures/search-box.ts';
import type { DrawnBar } from '../glide/drawn-bars.ts';
import { finishSegment } from '../glide/glide-segment.ts';
import { TICK_MS } from '../glide/glide-step.ts';
import { dropBar, leaveBar } from '../glide/search-bar.ts';
import { reportHighlight } from '../usage/report.ts';
import { newSearchVisit, offerPressed, seeState, stoppedEvent } from '../usage/search-events.ts';
import { forgetMore, searchFigures } from './search-figures.ts';

/** A list that is found shows so long after its bar has run full. */
const FINISHED_AFTER_MS = 120;

/** The search for a VOD's highlights as the screen shows it. */
export interface ShownSearch {
  /** While it runs, its progress is that of the one bar for finding and captions. */
  readonly state: HighlightsState | null;
  /** The main process told it by itself. */
  readonly pushed: boolean;
  readonly left: TimeLeft | null;
  readonly drawn: DrawnBar | null;
}

export interface FollowedSearch {
  readonly shown: Store<ShownSearch>;
  /** Begins to follow, and answers what ends it. */
  follow(): () => void;
  /** Asks anew how it is. */
  ask(): Promise<boolean>;
  /** Answers whether the request came through. */
  find(offer: OfferView): Promise<boolean>;
  stop(): Promise<boolean>;
  again(): Promise<boolean>;
}

interface Received {
  readonly state: HighlightsState;
  readonly pushed: boolean;
}

const NOTHING: ShownSearch = { state: null, pushed: false, left: null, drawn: null };
/** What one search of this computer has shown of itself so far. */
const NO_RUN = { first: null as SearchRun | null, said: null as SteadyMinutes | null, sawCaptions: false };

/** In these phases the bar stays as it is. */
const KEEPS_BAR: readonly HighlightsState['phase'][] = ['processing', 'finding', 'waiting', 'checking', 'stopped'];

/** The duration is asked for whenever it is needed: a running broadcast grows. */
export function followedSearch(vodId: VodId, key: HighlightsKey, duration: () => number): FollowedSearch {
  const shown = storeOf(NOTHING);
  let visit = newSearchVisit(Date.now());
  let run = NO_RUN;
  /** Counts what was pushed, which is newer than any answer under way. */
  let updates = 0;
  let isFollowed = false;
  let latest: Received | null = null;
  let tick: ReturnType<typeof setTimeout> | undefined;
  /** A list that waits for its bar to run full. */
  let held: (Received & { readonly since: number; readonly timer: ReturnType<typeof setTimeout> }) | null = null;

  function receive(received: Received) {
    latest = received;
    clearTimeout(tick);
    if (held && received.state.phase === 'done') {
      held = { ...held, ...received };
      return;
    }
    clearTimeout(held?.timer);
    held = null;
    if (!closeBar(received)) show(received, Date.now());
  }

  /** Lets the bar run full before the list takes its place. */
  function closeBar(received: Received): boolean {
    const now = Date.now();
    const { drawn } = shown.current();
    const closing = drawn && endsTheRun(received.state) ? finishSegment(drawn.segment, now) : null;
    if (!closing) return false;
    const timer = setTimeout(() => {
      const finished = held;
      held = null;
      if (finished) show(finished, finished.since);
    }, closing.ms + FINISHED_AFTER_MS);
    held = { ...received, since: now, timer };
    shown.emit({ ...shown.current(), drawn: { segment: closing, shown: 1 } });
    return true;
  }

  /** `foundAt`: when the state came, which may have been held since. */
  function show({ state, pushed }: Received, foundAt: number) {
    const now = Date.now();
    if ('hours' in state && state.hours) noteWeekHours(state.hours);
    const seen = seeState(visit, state, pushed, now);
    visit = seen.visit;
    for (const event of seen.events) reportHighlight(vodId, event);

    learn(state, foundAt);
    if (!KEEPS_BAR.includes(state.phase)) dropBar(key);
    const figures = searchFigures(state, { key, duration: duration(), rates: loadRates(), run: run.first, now });
    if (!figures.drawn) forgetMore(key);
    if (figures.estimate) run = { ...run, said: steadyMinutes(run.said, figures.estimate, now, figures.slowBefore) };
    const { said } = run;
    shown.emit({
      state: figures.value === null ? state : ({ ...state, progress: figures.value } as HighlightsState),
      pushed,
      left: said && { left: said.minutes * 60, slower: state.phase === 'processing' && said.slower },
      drawn: figures.drawn,
    });
    if (figures.drawn) tick = setTimeout(() => latest && receive(latest), TICK_MS);
  }

  function learn(state: HighlightsState, foundAt: number) {
    const teachFinding = () => keepRate('finding', findingRate(run.first, foundAt, duration()));
    if (state.phase === 'processing') {
      if (!state.captions) run = { ...run, first: run.first ?? { at: foundAt, progress: state.progress } };
      else if (!run.sawCaptions) {
        teachFinding();
        run = { ...run, sawCaptions: true };
      }
    } else if (state.phase !== 'finding') {
      if (state.phase === 'done' && run.sawCaptions) keepRate('captions', captionRate(state.waited));
      else if (state.phase === 'done') teachFinding();
      run = NO_RUN;
    }
  }

  async function request(question: () => Promise<HighlightsState>): Promise<boolean> {
    const before = updates;
    try {
      const state = await question();
      if (isFollowed && updates === before) receive({ state, pushed: false });
      return true;
    } catch (error) {
      console.warn("[highlights] couldn't be asked", error);
      return false;
    }
  }
  const ask = () => request(() => strovia.vodHighlights(vodId));

  return {
    shown,
    follow: () => {
      isFollowed = true;
      visit = newSearchVisit(Date.now());
      const stopListening = strovia.onVodHighlights((change) => {
        if (change.key !== key) return;
        updates += 1;
        receive({ state: change.state, pushed: true });
      });
      void ask();
      return () => {
        isFollowed = false;
        stopListening();
        clearTimeout(tick);
        clearTimeout(held?.timer);
        held = null;
        leaveBar(key);
      };
    },
    ask,
    find: (offer) => {
      const isNext = shown.current().state?.phase === 'done';
      reportHighlight(vodId, offerPressed(offer, isNext, visit.offerAt, Date.now()));
      return request(() => strovia.findVodHighlights(vodId, offer.kind === 'part' ? offer.upTo : undefined));
    },
    stop: async () => {
      // The list is there already.
      if (held) return false;
      reportHighlight(vodId, stoppedEvent(latest?.state ?? null));
      return request(() => strovia.stopVodHighlights(vodId));
    },
    again: () => {
      const phase = shown.current().state?.phase;
      if (phase === 'stopped' || phase === 'failed')
        reportHighlight(vodId, { name: 'highlights_restarted', after: phase });
      return request(() => strovia.againVodHighlights(vodId));
    },
  };
}

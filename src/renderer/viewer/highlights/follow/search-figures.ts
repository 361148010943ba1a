/*
 * Turns a search's state into what the screen shows of it at `now`: the time left, the bar's value
 * and its drawing. A running search first has its progress moved onto the bar, and the share and
 * value that come back go into the drawing; a finished one has a bar only while the rest of its
 * VOD is searched. Drawings are kept by key between calls, so a call goes on from the one before.
 */
import type { HighlightsState } from '../../../../shared/highlights/highlights-state.ts';
import type { HighlightsKey } from '../../../../shared/links/vod-ids.ts';
import type { LearnedRates } from '../estimates/learned-rates.ts';
import {
  captionsLeft,
  captionsPace,
  findingLeft,
  type SearchRun,
  type TimeLeft,
  withCaptions,
} from '../estimates/time-left.ts';
import { findsSlowly, isSlowCaption, usualCaption } from '../estimates/usual-times.ts';
import { type DrawnBar, drawBar, forgetBar } from '../glide/drawn-bars.ts';
import { captionsShare, captionsStage, findingShare, findingStage, moveBar, plannedLeft } from '../glide/search-bar.ts';

/** The figures of a search at one moment. */

interface Search {
  readonly key: HighlightsKey;
  /** The length of the VOD, in seconds. */
  readonly duration: number;
  readonly rates: LearnedRates;
  /**
   * null until a processing state without captions has come in this search.
   */
  readonly run: SearchRun | null;
  readonly now: number;
}

interface SearchFigures {
  readonly estimate: TimeLeft | null;
  /** The bar's own value where the search has a bar. */
  readonly value: number | null;
  /**
   * null ends the ticking in `followedSearch`, which then also forgets the bar for the rest of the
   * VOD.
   */
  readonly drawn: DrawnBar | null;
  /** Earlier searches were slow here. */
  readonly slowBefore: boolean;
}

const NONE: SearchFigures = { estimate: null, value: null, drawn: null, slowBefore: false };

export function searchFigures(state: HighlightsState, search: Search): SearchFigures {
  if (state.phase === 'processing' || state.phase === 'finding') return runningFigures(state, search);
  if (state.phase === 'done') return { ...NONE, drawn: drawMore(state, search) };
  return NONE;
}

function runningFigures(
  state: Extract<HighlightsState, { phase: 'processing' | 'finding' }>,
  { key, duration, rates, run, now }: Search,
): SearchFigures {
  const captions = state.phase === 'processing' ? state.captions : undefined;
  // Handed over uncalled, so the share is worked out only if `moveBar` asks for it.
  const newShare = () => findingShare(duration, state.free === true, rates);
  if (captions) {
    const pace = captionsPace(captions, now, rates.captions);
    const estimate = captionsLeft(captions, now, rates.captions);
    const { share, value } = moveBar(key, captionsShare(captions, now, pace), captions, newShare);
    const drawn = drawBar(key, value, now, captionsStage(share, estimate.left, captions.of));
    // Judged by the learned rate, not by the pace of this search.
    return { estimate, value, drawn, slowBefore: isSlowCaption(usualCaption(rates.captions)) };
  }
  const own = state.phase === 'processing';
  const { progress, left: measured } = state;
  const finding = findingLeft({ duration, rates: rates.finding, own, run, progress, measured }, now);
  const { share, value } = moveBar(key, progress, undefined, newShare);
  const left = own ? plannedLeft(finding, duration, rates.finding, progress) : finding.left;
  // The time told and the bar count differently: the estimate goes through `withCaptions` unless
  // the search is free, while the bar's stage gets only the time left for finding.
  return {
    estimate: state.free ? finding : withCaptions(finding, duration, rates.captions),
    value,
    drawn: drawBar(key, value, now, findingStage(share, left, duration)),
    slowBefore: own && findsSlowly(rates.finding),
  };
}

/**
 * "twitch:1" becomes "twitch:1 more", so this bar doesn't go on from the drawing of the main one.
 */
const keyOfMore = (key: HighlightsKey) => `${key} more`;
export const forgetMore = (key: HighlightsKey) => forgetBar(keyOfMore(key));

/** The search through the rest of a VOD whose list already shows. */
function drawMore(
  { more }: Extract<HighlightsState, { phase: 'done' }>,
  { key, duration, now }: Search,
): DrawnBar | null {
  if (!more || more.phase === 'waiting') return null;
  // The progress goes straight into the drawing, without `moveBar`: finding has the whole bar
  // here, a share of 1.
  return drawBar(keyOfMore(key), more.progress, now, findingStage(1, null, duration));
}

/*
 * Decides which found highlight is open in a VOD, which range a clip of it would have, and how
 * opening, stepping and moving an edge change that. The kept store has only the open highlight's
 * time and clip range. On each render the highlight is looked up again in the found list and
 * paired with that range, or with the moment that has taken it. The actions write to the store or
 * to the moments and leave it to the next render to show the result; the lit highlight alone is
 * local state.
 */
import { useState } from 'react';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import type { HighlightSpan } from '../../../../shared/highlights/not-a-clip.ts';
import type { VodId } from '../../../../shared/links/vod-ids.ts';
import { type Store, useStore } from '../../../stores/store.ts';
import { askForCaption } from '../../highlights/follow/use-captions.ts';
import { type FoundList, isSameMoment, nextShown } from '../../highlights/found-list.ts';
import { openedEvent } from '../../highlights/usage/highlight-events.ts';
import { reportHighlight } from '../../highlights/usage/report.ts';
import type { useMarking } from '../moments/use-marking.ts';
import { type Edge, edgeHere, markBetween } from '../moments/vod-mark.ts';
import { isMovable, type VodMoment } from '../moments/vod-moment.ts';
import type { VodMoments } from '../moments/vod-moments.ts';
import type { VodPlayer } from '../playback/vod-player.ts';
import { changeWork, type Review, workOn } from './review.ts';
import { takenBy } from './taken-by.ts';
import type { Found } from './use-found.ts';
import type { HighlightCaptions } from './use-highlight-captions.ts';

export type SideTab = 'highlights' | 'moments';
type OpenedFrom = Parameters<typeof openedEvent>[1];

export interface Reviewing {
  readonly vodId: VodId;
  readonly player: VodPlayer;
  readonly vodMoments: VodMoments;
  /** Those that show. */
  readonly moments: readonly VodMoment[];
  readonly marking: ReturnType<typeof useMarking>;
  readonly found: Found | null;
  readonly kept: Store<Review>;
  readonly captions: HighlightCaptions;
  readonly onTab: (tab: SideTab) => void;
}

/** The highlight that is open. */
export interface OpenedHighlight {
  readonly highlight: Highlight;
  /** What Clip would take, or the moment that has taken it. */
  readonly span: HighlightSpan;
  readonly taken: VodMoment | null;
  /** Its edges can still be set. */
  readonly movable: boolean;
}

/**
 * Matches by isSameMoment and not by object, so a highlight is found again after the list has been
 * replaced. A time of 0 counts as a time: only null and undefined are turned away.
 */
export const highlightAt = (list: FoundList | undefined, time: number | null | undefined): Highlight | null =>
  (time != null && list?.all.find((highlight) => isSameMoment(highlight.time, time))) || null;

/** Opens the highlights one by one, and sets the edges of what will be clipped. */
export function useReview({ vodId, player, vodMoments, moments, marking, found, kept, captions, onTab }: Reviewing) {
  const reviewed = useStore(kept);
  const batch = useStore(vodMoments.batch);
  const [lit, setLit] = useState<Highlight | null>(null);
  const list = found?.list;

  const highlight = highlightAt(list, reviewed.opened?.time);
  const clip = highlight && reviewed.opened?.clip;
  // Moments are asked only when no clip range is kept. If no moment has taken it either, span is
  // null and nothing counts as open.
  const taken = (highlight && !clip && takenBy(highlight, moments)) || null;
  const span = clip || taken;
  const movable = !taken || isMovable(taken, batch);
  const opened: OpenedHighlight | null = highlight && span ? { highlight, span, taken, movable } : null;

  /** A highlight's range as a clip can have it. */
  const rangeOf = (each: Highlight): HighlightSpan => {
    const { start, end } = markBetween(0, each.start, each.end, player.state.current().duration);
    // A range the user has already set for this highlight wins over the one just fitted to the
    // duration.
    return workOn(kept.current(), each.time).clip ?? { start, end };
  };
  // One emit sets both fields. lastOpened outlives close, which clears only opened, so the list
  // still knows where the user was.
  const show = (next: Highlight, range: HighlightSpan | null) => {
    marking.select(null);
    marking.dropStart();
    onTab('highlights');
    kept.emit({ ...kept.current(), opened: { time: next.time, clip: range }, lastOpened: next.time });
  };
  const close = () => kept.emit({ ...kept.current(), opened: null });

  function open(next: Highlight, from: OpenedFrom) {
    setLit(null);
    // Opening the open highlight again only goes back to its start; nothing is reported and its
    // range stays.
    if (opened?.highlight === next) {
      player.seekTo(opened.span.start);
      return;
    }
    const moment = takenBy(next, moments);
    reportHighlight(vodId, openedEvent(captions.listed(next), from, moment !== undefined));
    // Null marks it as taken: the next render then gets the span from the moment.
    const range = moment ? null : rangeOf(next);
    show(next, range);
    player.seekTo((moment ?? range ?? next).start);
    // From a row or the seek bar a taken highlight leads to its moment. This has to follow show,
    // which clears the selection and turns to the highlights tab. With the arrows it stays open,
    // so the next step has a place to start from.
    if (moment && (from === 'row' || from === 'seekbar')) {
      close();
      marking.select(moment.id);
      onTab('moments');
    }
    if (!moment && captions.isWaiting(next)) askForCaption(vodId, captions.listed(next).index, false);
  }

  // A taken highlight changes its moment and leaves the kept store alone. Otherwise the range is
  // written twice: as work on that highlight, for rangeOf to find later, and in opened, for what
  // shows now.
  const move = ({ start, end }: HighlightSpan) => {
    if (!opened) return;
    if (opened.taken) return vodMoments.change(opened.taken.id, { start, end });
    const { time } = opened.highlight;
    kept.emit({
      ...changeWork(kept.current(), time, { clip: { start, end } }),
      opened: { time, clip: { start, end } },
    });
  };

  return {
    opened,
    lastOpened: highlightAt(list, reviewed.lastOpened),
    lit,
    light: setLit,
    open,
    close,
    // Steps from the open highlight, so nothing happens while none is open or when nextShown gives
    // none.
    step: (direction: 1 | -1) => {
      const next = list && highlight && nextShown(list, highlight, direction);
      if (next) open(next, 'arrows');
    },
    /** Opens it once more as the user had left it. */
    reopen: (again: Highlight) => {
      const range = rangeOf(again);
      show(again, range);
      player.seekTo(range.start);
    },
    move,
    // Asks for movable here because move itself does not look at it.
    setEdge: (edge: Edge) => {
      if (!opened?.movable) return;
      move(edgeHere({ id: 0, ...opened.span }, edge, player.playhead(), player.state.current().duration));
    },
  };
}
export type HighlightReview = ReturnType<typeof useReview>;

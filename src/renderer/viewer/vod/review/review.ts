import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import type { HighlightSpan } from '../../../../shared/highlights/not-a-clip.ts';
import type { VodKey } from '../../../../shared/links/vod-ids.ts';
import { type Store, storeOf } from '../../../stores/store.ts';
import { isSameMoment } from '../../highlights/found-list.ts';

/**
 * What the user does with the highlights of a VOD. It belongs to their moments and not to their places in the list: that
 * changes while it is open, as the VOD grows or rough picks give way to real ones.
 */
export interface Review {
  readonly opened: {
    readonly time: number;
    /** What Clip would take; null: it shows as the moment that took it. */
    readonly clip: HighlightSpan | null;
  } | null;
  readonly lastOpened: number | null;
  readonly work: readonly HighlightWork[];
  /** The last Clip, for as long as it can be taken back. */
  readonly undoable: { readonly mark: number; readonly time: number; readonly since: number } | null;
}

/** What belongs to one highlight. */
interface HighlightWork {
  readonly time: number;
  /** The range that the user gave it. */
  readonly clip: HighlightSpan | null;
  /** The take of its caption, counted from 0. */
  readonly pick: number;
  readonly seen: readonly number[];
  /** The user's own words in place of a take; empty ones count too. */
  readonly edits: Readonly<Record<number, string>>;
}

const NOTHING: Review = { opened: null, lastOpened: null, work: [], undoable: null };

export const workOn = ({ work }: Review, time: number): HighlightWork =>
  work.find((known) => isSameMoment(known.time, time)) ?? { time, clip: null, pick: 0, seen: [0], edits: {} };

export function changeWork(review: Review, time: number, change: Partial<HighlightWork>): Review {
  const others = review.work.filter((known) => !isSameMoment(known.time, time));
  return { ...review, work: [...others, { ...workOn(review, time), ...change, time }] };
}

/** The review of another list: all that has its moment there too. */
export function carryOver(review: Review, list: readonly Highlight[]): Review {
  const timeNow = (time: number) => list.find((highlight) => isSameMoment(highlight.time, time))?.time;
  const moved = <Part extends { readonly time: number }>(part: Part | null): Part | null => {
    const time = part ? timeNow(part.time) : undefined;
    return part && time !== undefined ? { ...part, time } : null;
  };
  return {
    opened: moved(review.opened),
    lastOpened: review.lastOpened === null ? null : (timeNow(review.lastOpened) ?? null),
    work: review.work.flatMap((work) => moved(work) ?? []),
    undoable: moved(review.undoable),
  };
}

let left: { readonly key: VodKey; readonly review: Store<Review> } | null = null;

/** Whoever comes back to the VOD that was open last finds its review as it was, also by pasting its link again. */
export function reviewOf(key: VodKey): Store<Review> {
  if (left?.key !== key) left = { key, review: storeOf(NOTHING) };
  return left.review;
}

import type { HighlightOffer, WeeklyHours } from '../../../../shared/highlights/highlights-state.ts';
import { HOURS_GRACE } from '../../../../shared/highlights/limits.ts';

/** Parts of a VOD are offered in such steps. */
const PART_STEP = 600;

/** An offer held against the week's hours. All of it in seconds. */
export type OfferView = { readonly length: number } & (
  | { readonly kind: 'none'; readonly left: 0 }
  /** The list is made from viewers' clips. */
  | { readonly kind: 'clips'; readonly left: number | null }
  /** The account has no limit. */
  | { readonly kind: 'free' }
  /** "grace": it is a little longer than what is left, and may be searched all the same. */
  | { readonly kind: 'fits' | 'grace'; readonly left: number }
  /** Only so much now, up to that second of the VOD. */
  | { readonly kind: 'part'; readonly left: number; readonly part: number; readonly upTo: number }
);

const secondsLeft = (hours: WeeklyHours | null): number | null => {
  if (!hours || hours.unlimited) return null;
  const seconds = hours.left * 3600;
  return seconds < 1 ? 0 : Math.round(seconds);
};

export function offerView({ from, seconds, way }: HighlightOffer, hours: WeeklyHours | null): OfferView {
  const length = Math.max(0, seconds - from);
  const left = secondsLeft(hours);
  if (left === 0) return { kind: 'none', length, left };
  if (way === 'free') return { kind: 'clips', length, left };
  if (left === null) return { kind: 'free', length };
  if (length <= left) return { kind: 'fits', length, left };
  if (way === 'saved' || length < left + HOURS_GRACE) return { kind: 'grace', length, left };
  const part = Math.floor((left + HOURS_GRACE - PART_STEP) / PART_STEP) * PART_STEP;
  return { kind: 'part', length, left, part, upTo: from + part };
}

/** What a press finds, what it takes from the week, and whether it goes beyond what is left. */
export function offerTakes(view: OfferView): { seconds: number; charged: number; grace: boolean } {
  const { kind, length } = view;
  switch (kind) {
    case 'none':
      return { seconds: length, charged: 0, grace: false };
    case 'clips':
      return { seconds: length, charged: Math.min(length, view.left ?? length), grace: false };
    case 'grace':
      return { seconds: length, charged: view.left, grace: true };
    case 'part':
      return { seconds: view.part, charged: Math.min(view.part, view.left), grace: view.part > view.left };
    default:
      return { seconds: length, charged: length, grace: false };
  }
}

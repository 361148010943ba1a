import { clamp } from '../../../../shared/clamp.ts';
import type { Edge, VodMark } from '../moments/vod-mark.ts';

/** The stretch that the line shows, in seconds; it may reach beyond the VOD on both sides. */
export interface View {
  readonly from: number;
  readonly to: number;
}

type Span = Pick<VodMark, 'start' | 'end'>;

const CLOSE_UP_SECONDS = 120;
const CLOSE_UP_ROOM = 30;
/** The share of the view that stays free beside a mark. */
const KEPT_ROOM = 0.08;
/** A grip that comes so near to an end of the line pulls the line along. */
const FOLLOW_ZONE = 0.04;
/** How much of the line then passes in a second, with the grip at its very end. */
const FOLLOW_SPEED = 0.6;

export function closeUpView({ start, end }: Span): View {
  const middle = (start + end) / 2;
  const half = Math.max(CLOSE_UP_SECONDS / 2, (end - start) / 2 + CLOSE_UP_ROOM);
  return { from: middle - half, to: middle + half };
}

const slid = (view: View, by: number): View => (by === 0 ? view : { from: view.from + by, to: view.to + by });

/** The view after a drag, moved no more than the mark needs; null where the mark no longer fits in it. */
export function keptView(view: View, { start, end }: Span): View | null {
  const span = view.to - view.from;
  const room = KEPT_ROOM * span;
  if (span <= 0 || end - start > span - 2 * room || end < view.from || start > view.to) return null;
  const left = Math.min(0, start - room - view.from);
  return slid(view, left || Math.max(0, end + room - view.to));
}

/** The times of the thin lines, none at an end. */
export function closeUpTicks({ from, to }: View, duration: number): number[] {
  const span = to - from;
  const step = span <= 180 ? 10 : span <= 600 ? 30 : 60;
  const [first, last] = [Math.max(0, from), Math.min(duration, to)];
  const ticks: number[] = [];
  for (let tick = Math.floor(first / step) * step + step; tick < last; tick += step) ticks.push(tick);
  return ticks;
}

/**
 * The view a moment later while an edge is dragged near or beyond an end of the line: the farther, the faster. The very
 * same view where there is nothing to follow. The share is the pointer's place on the line, from 0 to 1 and beyond.
 */
export function followView(
  view: View,
  moved: Span,
  edge: Edge,
  share: number,
  elapsedMs: number,
  duration: number,
): View {
  const before = clamp((FOLLOW_ZONE - share) / FOLLOW_ZONE, 0, 2);
  const beyond = clamp((share - (1 - FOLLOW_ZONE)) / FOLLOW_ZONE, 0, 2);
  const push = beyond - before;
  const span = view.to - view.from;
  const by = push * FOLLOW_SPEED * span * (elapsedMs / 1000);
  // There is no reason to go on where the edge itself can't.
  const at = moved[edge];
  const pointerTime = view.from + clamp(share, 0, 1) * span;
  const isStuck = Math.abs(pointerTime - at) > span * FOLLOW_ZONE || (push < 0 ? at <= 0 : at >= duration);
  return isStuck ? view : slid(view, by);
}

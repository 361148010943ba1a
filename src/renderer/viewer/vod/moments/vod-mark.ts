import { clamp } from '../../../../shared/clamp.ts';
import { VOD_CLIP_MAX_SECONDS } from '../../../../shared/vods/clip-length.ts';

/** A stretch of a VOD that is to become a clip, in seconds into the VOD. */
export interface VodMark {
  readonly id: number;
  readonly start: number;
  readonly end: number;
}

export type Edge = 'start' | 'end';

const MARK_MIN_SECONDS = 1;

/** The mark between two times, whichever comes first. One that is too long keeps its end: there it was marked. */
export function markBetween(id: number, one: number, other: number, duration: number): VodMark {
  const first = clamp(Math.min(one, other), 0, duration);
  const last = clamp(Math.max(one, other), 0, duration);
  const end = last - first < MARK_MIN_SECONDS ? Math.min(duration, first + MARK_MIN_SECONDS) : last;
  const start = end - first < MARK_MIN_SECONDS ? Math.max(0, end - MARK_MIN_SECONDS) : first;
  return { id, start: Math.max(start, end - VOD_CLIP_MAX_SECONDS), end };
}

/** The same mark with one edge elsewhere; the other one never moves. */
export function moveEdge<Mark extends VodMark>(mark: Mark, edge: Edge, time: number, duration: number): Mark {
  const { start, end } = mark;
  return edge === 'start'
    ? { ...mark, start: clamp(time, Math.max(0, end - VOD_CLIP_MAX_SECONDS), end - MARK_MIN_SECONDS) }
    : { ...mark, end: clamp(time, start + MARK_MIN_SECONDS, Math.min(duration, start + VOD_CLIP_MAX_SECONDS)) };
}

/** An edge set at the playhead. Beyond the other edge the whole mark moves there, as long as it was. */
export function edgeHere<Mark extends VodMark>(mark: Mark, edge: Edge, at: number, duration: number): Mark {
  const { id, start, end } = mark;
  const length = end - start;
  if (edge === 'start' && at >= end)
    return { ...mark, ...markBetween(id, at, Math.min(duration, at + length), duration) };
  if (edge === 'end' && at <= start) return { ...mark, ...markBetween(id, Math.max(0, at - length), at, duration) };
  return moveEdge(mark, edge, at, duration);
}

/** The last seconds before the playhead; near the VOD's beginning, the first ones. */
export const clipSpan = (at: number, seconds: number, duration: number) =>
  at >= seconds ? { start: at - seconds, end: at } : { start: 0, end: Math.min(seconds, duration) };

export const inVodOrder = <Mark extends Pick<VodMark, 'start' | 'end'>>(marks: readonly Mark[]): Mark[] =>
  marks.toSorted((one, other) => one.start - other.start || one.end - other.end);

import { clamp } from '../../../../shared/clamp.ts';
import { clamp01 } from '../../../../shared/highlights/progress.ts';
import { type BarStage, type GlidePoint, glideAhead, glideStep, TICK_MS } from './glide-step.ts';

/** A few seconds of the glide at once, as a curve that the page's own transitions can draw. */

const SEGMENT_TICKS = 5;
/** So many ticks before its end a segment is followed by the next. */
const CHAIN_TICKS = 1.5;
/** Less than this is no move. */
const STILL = 0.0001;
const STEEPEST = 3;

const FINISH_MOST_MS = 1000;
const FINISH_LEAST_MS = 400;
const FINISH_MS_PER_BAR = 8000;

export interface GlideSegment {
  readonly from: number;
  readonly to: number;
  /** When it begins, in ms. */
  readonly at: number;
  readonly ms: number;
  /** Its speeds at both ends, in bars a second. */
  readonly startSpeed: number;
  readonly endSpeed: number;
}

/** Where the curve is, as a share of its time. */
const shareAt = ({ at, ms }: GlideSegment, now: number) => clamp((now - at) / ms, 0, 1);

/** The slopes at both ends of a curve from 0 to 1. Steeper ones would overshoot. */
function slopesOf({ from, to, ms, startSpeed, endSpeed }: GlideSegment): readonly [number, number] {
  const rise = to - from;
  if (rise <= 0 || ms <= 0) return [1, 1];
  const slope = (speed: number) => Math.max(0, (speed * ms) / 1000 / rise);
  const [start, end] = [slope(startSpeed), slope(endSpeed)];
  const scale = Math.min(1, STEEPEST / Math.hypot(start, end));
  return [start * scale, end * scale];
}

export function segmentAt(segment: GlideSegment, now: number): number {
  const { from, to, at, ms } = segment;
  const rise = to - from;
  if (rise <= 0 || ms <= 0) return now >= at + ms ? to : from;
  const u = shareAt(segment, now);
  const [start, end] = slopesOf(segment);
  return from + rise * ((u ** 3 - 2 * u ** 2 + u) * start + (3 - 2 * u) * u ** 2 + (u ** 3 - u ** 2) * end);
}

function speedAt(segment: GlideSegment, now: number): number {
  const { from, to, ms } = segment;
  const rise = to - from;
  if (rise <= 0 || ms <= 0) return 0;
  const u = shareAt(segment, now);
  const [start, end] = slopesOf(segment);
  return (rise * ((3 * u ** 2 - 4 * u + 1) * start + 6 * u * (1 - u) + (3 * u ** 2 - 2 * u) * end)) / (ms / 1000);
}

/** What is still to be drawn of it. */
export function restOfSegment(segment: GlideSegment, now: number): GlideSegment {
  const end = segment.at + segment.ms;
  const at = clamp(now, segment.at, end);
  return {
    from: segmentAt(segment, at),
    to: segment.to,
    at,
    ms: end - at,
    startSpeed: speedAt(segment, at),
    endSpeed: speedAt(segment, end),
  };
}

/** The same curve as a transition's timing. */
export function segmentEasing(segment: GlideSegment): string {
  const [start, end] = slopesOf(segment);
  const points = [1 / 3, start / 3, 2 / 3, 1 - end / 3].map((point) => Number(point.toFixed(4)));
  return `cubic-bezier(${points.join(', ')})`;
}

/** The segment to draw now: the same one until it is nearly over. `start` is where a bar without one stands. */
export function nextSegment(
  was: GlideSegment | null,
  now: number,
  real: number,
  stage: BarStage,
  start: GlidePoint | null = null,
): GlideSegment {
  const end = was ? was.at + was.ms : 0;
  if (was && now < end - CHAIN_TICKS * TICK_MS) return was;
  const from = was ? pointAfter(was, now) : (start ?? glideStep(null, real, now, stage));
  const first = glideAhead(from, real, stage, 1);
  const last = glideAhead(from, real, stage, SEGMENT_TICKS);
  if (was && last.shown - from.shown < STILL) return was;
  return {
    from: from.shown,
    to: Math.max(from.shown, last.shown),
    at: now,
    ms: SEGMENT_TICKS * TICK_MS,
    startSpeed: from.speed ?? first.speed ?? 0,
    endSpeed: last.speed ?? 0,
  };
}

function pointAfter(was: GlideSegment, now: number): GlidePoint {
  const shown = segmentAt(was, now);
  return now > was.at + was.ms + TICK_MS
    ? { shown, at: now, speed: 0, fromRest: true }
    : { shown, at: now, speed: speedAt(was, now) };
}

/** Runs the bar full once the work is done; null where it is full. */
export function finishSegment(was: GlideSegment, now: number): GlideSegment | null {
  const from = clamp01(segmentAt(was, now));
  if (1 - from < STILL) return null;
  const ms = Math.round(clamp((1 - from) * FINISH_MS_PER_BAR, FINISH_LEAST_MS, FINISH_MOST_MS));
  return { from, to: 1, at: now, ms, startSpeed: now > was.at + was.ms ? 0 : speedAt(was, now), endSpeed: 0 };
}

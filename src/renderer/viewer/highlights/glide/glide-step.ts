import { clamp } from '../../../../shared/clamp.ts';
import { clamp01 } from '../../../../shared/highlights/progress.ts';

/**
 * A bar that never stands still while work goes on, and never jumps: each second it moves a little, towards the end of its
 * stretch at the pace of the time left, held near the real value. Values are shares of the whole bar, speeds bars a second.
 */

export const TICK_MS = 1000;
/** After so long without a step the bar begins anew. */
export const STALE_MS = 5000;
const LONGEST_STEP = 2;

const LEFT_LEAST = 10;
const STEP_LEAST = 0.01;
/** How soon a bar that is behind has caught up. */
const CATCH_SECONDS = 16;
const CATCH_MOST = 0.015;
const CATCH_STEPS = 2;
/** How far it may be ahead, and how it slows down there. */
const AHEAD_STEPS = 4;
const AHEAD_BAR = 0.15;
const AHEAD_EASE = 0.4;
const AHEAD_LEAST = 0.4;
/** How fast the speed may change. */
const SLOWER_MOST = 0.08;
const FASTER_MOST = 0.08;
const FASTER_CATCHING = 0.2;
const FASTER_LEAST = 0.00001;
const FROM_REST = 0.15;
const FROM_REST_SECONDS = 4;

/** What the bar moves towards. */
export interface BarStage {
  /** No farther than this. */
  readonly end: number;
  /** Seconds until then; null where nobody knows. */
  readonly left: number | null;
  /** What one piece of the work is worth. */
  readonly step: number;
}

export interface GlidePoint {
  readonly shown: number;
  /** In ms. */
  readonly at: number;
  readonly speed: number | null;
  /** It had come to a stop. */
  readonly fromRest?: boolean;
}

export function glideStep(was: GlidePoint | null, real: number, now: number, stage: BarStage): GlidePoint {
  const target = clamp01(real);
  const step = Math.max(STEP_LEAST, stage.step);
  if (!was) return { shown: target, at: now, speed: null };
  const shown = clamp01(was.shown);
  const elapsed = now - was.at;
  if (elapsed > STALE_MS) {
    return { shown: shown > target + step ? target : Math.max(shown, target), at: now, speed: null };
  }
  if (elapsed >= 0 && elapsed < 0.9 * TICK_MS) return was;
  const seconds = clamp(elapsed / 1000, 0, LONGEST_STEP);
  const left = stage.left !== null && Number.isFinite(stage.left) && stage.left >= 0 ? stage.left : null;
  const end = left === null ? Math.max(shown, target) : Math.max(target, Math.min(1, stage.end));
  const most = SLOWER_MOST * Math.max(0, end - shown);
  const aim = Math.min(most, wantedSpeed(shown, target, end, left, step));

  const before = was.speed ?? aim;
  const isRising = was.fromRest === true && before < FROM_REST * aim;
  const start = isRising ? (FROM_REST * aim) / FROM_REST_SECONDS : FASTER_LEAST;
  const faster = target > shown ? FASTER_CATCHING : FASTER_MOST;
  const speed = Math.min(
    Math.max(aim, before * (1 - SLOWER_MOST * seconds)),
    before * (1 + faster * seconds) + start * seconds,
    most,
  );
  const next = Math.max(shown, Math.min(end, shown + speed * seconds));
  return { shown: next, at: now, speed, ...(isRising && { fromRest: true }) };
}

function wantedSpeed(shown: number, target: number, end: number, left: number | null, step: number): number {
  const paced = left === null ? 0 : Math.max(0, end - shown) / Math.max(LEFT_LEAST, left);
  const gap = target - shown - (left === null ? 0 : CATCH_STEPS * step);
  const speed = paced + (gap > 0 ? Math.min(gap / CATCH_SECONDS, CATCH_MOST) : 0);
  const allowed = Math.max(AHEAD_STEPS * step, AHEAD_BAR);
  const room = (allowed - (shown - target)) / (AHEAD_EASE * allowed);
  if (room >= 1) return speed;
  return speed * (room >= 0 ? Math.max(AHEAD_LEAST, room) : AHEAD_LEAST * Math.max(0, 1 + room));
}

/** Where the bar will be so many ticks later if nothing new is heard. */
export function glideAhead(from: GlidePoint, real: number, stage: BarStage, ticks: number): GlidePoint {
  let point = from;
  for (let tick = 1; tick <= ticks; tick += 1) {
    const left = stage.left === null ? null : Math.max(0, stage.left - tick);
    point = glideStep(point, real, from.at + tick * TICK_MS, { ...stage, left });
  }
  return point;
}

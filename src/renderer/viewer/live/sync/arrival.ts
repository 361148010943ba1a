import { clamp } from '../../../../shared/clamp.ts';

/** Off by less than this, a player finds its way by its speed alone. */
const NEAR_MS = 100;
/** A jump takes a while, and how long shows only where it ends; the next one reckons with it. */
const JUMPS = 3;
const JUMP_TAKES_MS = 50;
/** Further ahead of the moment, nothing may be loaded yet. */
const LONGEST_JUMP_MS = 5000;
/** One that was held up by more than this would need many seconds: it jumps again, but not all the time. */
const FAR_MS = 250;
const SETTLED_MS = 3000;
/** One that was there and is off by more than this jumps at once. */
const LOST_MS = 1000;

/** How a player gets to the common moment when it has just begun, or was held up. */
export interface Arrival {
  readonly jumps: number;
  readonly takes: number;
  readonly isThere: boolean;
  /** When the last jump was over; null until then. */
  readonly landedAt: number | null;
}

export const BEGINNING: Arrival = { jumps: 0, takes: JUMP_TAKES_MS, isThere: false, landedAt: null };

/** The next step of a player that is so many milliseconds behind the moment: a jump, or none where `by` is null. */
export function arrive(before: Arrival, behind: number, now: number): { arrival: Arrival; by: number | null } {
  const landedAt = before.landedAt ?? now;
  const off = Math.abs(behind);
  const beginsAnew = (off > FAR_MS && now - landedAt > SETTLED_MS) || (off > LOST_MS && before.isThere);
  const isThere = before.isThere || off <= NEAR_MS;
  const rests = !beginsAnew && (isThere || before.jumps === JUMPS);
  if (rests) return { arrival: { ...before, isThere, landedAt }, by: null };

  // Who is not there yet has found out what a jump takes on this computer.
  const isKnown = before.jumps > 0 && !before.isThere;
  const takes = isKnown ? clamp(before.takes + behind, 0, LONGEST_JUMP_MS) : JUMP_TAKES_MS;
  const jumps = beginsAnew ? 1 : before.jumps + 1;
  return { arrival: { jumps, takes, isThere: false, landedAt: null }, by: behind + takes };
}

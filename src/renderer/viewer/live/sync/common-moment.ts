/**
 * All open streams show the same moment. A "pace" is a time of a stream's clock less the computer's running time
 * (`performance.now()`): while a stream plays at its own speed, its pace stays the same.
 */

/** Who is later than the earliest by more than this plays for itself. */
const LATEST_MS = 15_000;
/** The moment is set anew only when it is off by more than this. */
const MOVE_MS = 1500;
/** So many segments lie between the newest and the place where a player never runs dry. */
const SAFE_SEGMENTS = 3;
const REMEMBERED = 5;

/** What the last new segments say of a stream's pace, the newest at the end. */
export const rememberPace = (paces: readonly number[], pace: number) => [...paces, pace].slice(-REMEMBERED);

/** The pace that a stream can keep up with, however long one of its playlists was held up. */
export const safePace = (paces: readonly number[], targetMs: number) => Math.max(...paces) - SAFE_SEGMENTS * targetMs;

/** The pace of the common moment: that of the latest stream that belongs to the others. */
export function commonPace(current: number | null, safe: readonly number[]): number | null {
  if (!safe.length) return null;
  const earliest = Math.max(...safe);
  const latest = Math.min(...safe.filter((pace) => earliest - pace <= LATEST_MS));
  return current === null || Math.abs(latest - current) > MOVE_MS ? latest : current;
}

/** A stream so late that the common moment doesn't wait for it. */
export const playsForItself = (pace: number, safe: readonly number[]) => Math.max(...safe) - pace > LATEST_MS;

const OFF_MS = 12;
const ON_MS = 3;
const TURN = 0.04;

/**
 * The speed that brings a stream to the common moment, which is so many milliseconds ahead of it. Each change costs a
 * millisecond, so a speed that is right stays.
 */
export function steer(behind: number, speed: number): number {
  if (speed !== 1) return (speed - 1) * behind < TURN * ON_MS ? 1 : speed;
  return Math.abs(behind) > OFF_MS ? 1 + Math.sign(behind) * TURN : 1;
}

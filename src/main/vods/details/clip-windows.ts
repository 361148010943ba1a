/** When clips were made, in epoch ms. */
export interface ClipWindow {
  readonly from: number;
  readonly to: number;
}

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
/** Shorter ones aren't asked about. */
const SHORTEST = 60_000;

/** The hours of a broadcast, and the day after it, in which viewers still make clips. */
export function clipWindows(start: number, seconds: number, now: number): ClipWindow[] {
  const end = start + seconds * 1000;
  const windows: ClipWindow[] = [];
  for (let from = start; from < Math.min(end, now); from += HOUR) {
    windows.push({ from, to: Math.min(from + HOUR, end, now) });
  }
  if (end < now) windows.push({ from: end, to: Math.min(now, end + DAY) });
  return windows;
}

/** None when they would be too short. */
export function quarterWindows({ from, to }: ClipWindow): ClipWindow[] {
  const quarter = (to - from) / 4;
  if (quarter < SHORTEST) return [];
  return [0, 1, 2, 3].map((part) => ({
    from: from + part * quarter,
    to: part === 3 ? to : from + (part + 1) * quarter,
  }));
}

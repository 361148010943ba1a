import type { WeeklyHours } from '../../../../shared/highlights/highlights-state.ts';
import { HOURS_PER_WEEK } from '../../../../shared/highlights/limits.ts';

/** Below this the hours are worth a word while a VOD uses them. */
const HOURS_SHOWN_AT = 5;
const DAY_MS = 86_400_000;

/** The hours left where they are few enough to be shown. */
export const hoursLeftShown = (hours: WeeklyHours | null): number | null =>
  !hours || hours.unlimited || !Number.isFinite(hours.left) || hours.left > HOURS_SHOWN_AT
    ? null
    : Math.max(0, hours.left);

/** Whole minutes; the tiny share keeps 2.05 hours at 123 of them. */
export const minutesLeft = (hours: number) => Math.max(0, Math.floor(hours * 60 + 1e-9));

export const weekHours = (hours: WeeklyHours | null) => hours?.perWeek ?? HOURS_PER_WEEK;

/** The next Monday, 00:00 UTC, in ms; on a Monday that is a week away. Day 0 was a Thursday. */
export function nextWeekStart(now: number): number {
  const today = Math.floor(now / DAY_MS);
  return (today - ((today + 3) % 7) + 7) * DAY_MS;
}

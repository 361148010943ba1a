import type { WeeklyHours } from '../../shared/highlights/highlights-state.ts';
import { HOURS_PER_WEEK } from '../../shared/highlights/limits.ts';

let known = HOURS_PER_WEEK;

/** Remembers what the service told last; it is asked only for a VOD. */
export function noteWeekHours({ perWeek }: WeeklyHours) {
  known = perWeek;
}

/** So many hours of VODs may be looked through in a week, as far as this page has heard. */
export const knownWeekHours = () => known;

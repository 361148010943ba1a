import type { TrackUsage } from './usage-props.ts';

/** Tells what happened, under a name in snake_case. Nothing takes the events yet. */
export const trackUsage: TrackUsage = () => {};

/** A word that comes from outside, as events may carry it: free text never gets into one. */
export const eventToken = (word: string) => (/^[a-z][a-z0-9_-]{0,39}$/i.test(word) ? word.toLowerCase() : 'other');

export type UsageProps = Readonly<Record<string, string | number | boolean | null>>;

/** Tells what happened, under a name in snake_case. Nothing takes the events yet. */
export function trackUsage(_name: string, _props: UsageProps = {}) {}

/** A word that comes from outside, as events may carry it: free text never gets into one. */
export const eventToken = (word: string) => (/^[a-z][a-z0-9_-]{0,39}$/i.test(word) ? word.toLowerCase() : 'other');

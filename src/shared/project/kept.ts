/**
 * Edits hand back the very list and the very record they were given when nothing in it changed: the history
 * then takes no step, and caches keep what they hold.
 */

/** The old list, when the new one holds the very same items. */
export function keptList<T>(old: T[], next: T[]): T[] {
  return old.length === next.length && old.every((item, index) => item === next[index]) ? old : next;
}

/** Merges fields into a record; the very record comes back when it holds them all already. */
export function patched<T extends object>(record: T, patch: Partial<T>): T {
  const keys = Object.keys(patch) as (keyof T)[];
  return keys.every((key) => record[key] === patch[key]) ? record : { ...record, ...patch };
}

import type { Highlight } from '../../../../shared/highlights/highlight.ts';

/** The rows after the last one in sight are wanted too. */
const NEXT_FEW = 6;
const AROUND_OPENED = [0, 1, 2, 3, -1];

/** Of the rows in their order: those in sight, and the next few. */
export function wantedRows(rows: readonly Highlight[], seen: ReadonlySet<Highlight>): Highlight[] {
  const last = rows.findLastIndex((row) => seen.has(row));
  return last < 0 ? [] : [...rows.filter((row) => seen.has(row)), ...rows.slice(last + 1, last + 1 + NEXT_FEW)];
}

/** With one open: it and its neighbours in the service's order, then the rows. */
export function wantedAround(opened: Highlight, all: readonly Highlight[], rows: readonly Highlight[]): Highlight[] {
  const place = all.indexOf(opened);
  return [...new Set([...AROUND_OPENED.flatMap((step) => all[place + step] ?? []), ...rows])];
}

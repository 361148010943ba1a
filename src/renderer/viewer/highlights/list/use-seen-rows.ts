import { type RefObject, useEffect, useRef } from 'react';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import { wantedRows } from './wanted-first.ts';

/** Tells which rows are wanted first, whenever others come in sight. The list's items stand in the order of the rows. */
export function useSeenRows(
  list: RefObject<HTMLElement | null>,
  rows: readonly Highlight[],
  onWanted: (rows: readonly Highlight[]) => void,
) {
  const latest = useRef({ onWanted, told: '' });
  useEffect(() => {
    latest.current.onWanted = onWanted;
  });
  // The same rows may come as another array.
  const order = rows.map(({ time }) => time).join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the order tells when the rows are others
  useEffect(() => {
    const items = [...(list.current?.children ?? [])];
    const seen = new Set<Highlight>();
    const observer = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) {
          const row = rows[items.indexOf(target)];
          if (row && isIntersecting) seen.add(row);
          else if (row) seen.delete(row);
        }
        const wanted = wantedRows(rows, seen);
        const told = wanted.map(({ time }) => time).join();
        if (told === latest.current.told) return;
        latest.current.told = told;
        latest.current.onWanted(wanted);
      },
      { root: list.current },
    );
    for (const item of items) observer.observe(item);
    return () => observer.disconnect();
  }, [list, order]);
}

import { type ReactNode, useRef } from 'react';
import { clamp } from '../../../../shared/clamp.ts';
import { useRowsInView } from '../../../widgets/rows-in-view.ts';

interface LongListProps<Item> {
  items: readonly Item[];
  /** From the top of one row to that of the next. */
  rowPx: number;
  children: (item: Item) => ReactNode;
}

/** Draws only the rows in view: hundreds of streamers may be live, and each new status draws theirs again. */
export function LongList<Item>({ items, rowPx, children }: LongListProps<Item>) {
  const list = useRef<HTMLUListElement>(null);
  const rows = useRowsInView(list, rowPx);
  const from = clamp(rows.from, 0, items.length);
  const to = clamp(rows.to, from, items.length);
  return (
    <ul ref={list} style={{ paddingBlock: `${from * rowPx}px ${(items.length - to) * rowPx}px` }}>
      {items.slice(from, to).map(children)}
    </ul>
  );
}

import { type RefObject, useLayoutEffect, useState } from 'react';

/** Rows come and go this many at a time, so that scrolling seldom draws anything again. */
const STEP = 10;

interface RowsInView {
  readonly from: number;
  readonly to: number;
}

function scrollerOf(element: HTMLElement | null): HTMLElement | null {
  const parent = element?.parentElement ?? null;
  return !parent || getComputedStyle(parent).overflowY === 'auto' ? parent : scrollerOf(parent);
}

/** Which rows of a long list are on screen, and some more on both sides. All are equally high. */
export function useRowsInView(list: RefObject<HTMLElement | null>, rowPx: number): RowsInView {
  const [rows, setRows] = useState<RowsInView>({ from: 0, to: 2 * STEP });
  useLayoutEffect(() => {
    const scroller = scrollerOf(list.current);
    if (!scroller?.firstElementChild) return;
    const measure = () => {
      const above = scroller.getBoundingClientRect().top - (list.current?.getBoundingClientRect().top ?? 0);
      const from = (Math.floor(above / rowPx / STEP) - 1) * STEP;
      const to = (Math.ceil((above + scroller.clientHeight) / rowPx / STEP) + 1) * STEP;
      setRows((old) => (old.from === from && old.to === to ? old : { from, to }));
    };
    const sizes = new ResizeObserver(measure);
    sizes.observe(scroller);
    // What stands over the list grows and shrinks.
    sizes.observe(scroller.firstElementChild);
    scroller.addEventListener('scroll', measure, { passive: true });
    return () => {
      sizes.disconnect();
      scroller.removeEventListener('scroll', measure);
    };
  }, [list, rowPx]);
  return rows;
}

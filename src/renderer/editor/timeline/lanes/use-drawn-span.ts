import { useLayoutEffect, useRef, useState } from 'react';
import type { LanesView } from '../layout/lanes-view.ts';

const STEP_PX = 400;

/** The pixels of the lanes whose blocks are drawn: what is on screen, and some more on both sides. */
interface DrawnSpan {
  from: number;
  to: number;
}

/** Follows the view in steps, so that scrolling seldom draws anything again. */
export function useDrawnSpan(view: LanesView, zoom: number): DrawnSpan {
  const [span, setSpan] = useState<DrawnSpan>({ from: 0, to: 0 });
  const measure = useRef(() => {
    const left = view.scroller.current?.scrollLeft ?? 0;
    const from = (Math.floor(left / STEP_PX) - 1) * STEP_PX;
    const to = (Math.ceil((left + view.width()) / STEP_PX) + 1) * STEP_PX;
    setSpan((old) => (old.from === from && old.to === to ? old : { from, to }));
  });
  useLayoutEffect(() => {
    view.drawn(zoom);
    measure.current();
  }, [view, zoom]);
  useLayoutEffect(() => {
    const scroller = view.scroller.current;
    if (!scroller) return;
    const update = measure.current;
    const sizes = new ResizeObserver(update);
    sizes.observe(scroller);
    scroller.addEventListener('scroll', update, { passive: true });
    return () => {
      sizes.disconnect();
      scroller.removeEventListener('scroll', update);
    };
  }, [view]);
  return span;
}

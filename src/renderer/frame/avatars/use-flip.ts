import { type RefObject, useLayoutEffect, useRef } from 'react';
import { reducedMotion } from '../../themes/reduced-motion.ts';

/** Lets the rows of a list, each marked with `data-flip` and its key, glide to their new places in another order. */
export function useFlip(list: RefObject<HTMLElement | null>, animate: boolean) {
  const places = useRef(new Map<string, { left: number; top: number }>());
  // After every rendering, since any of them may have moved a row.
  useLayoutEffect(() => {
    const before = places.current;
    places.current = new Map();
    if (!list.current) return;
    for (const row of list.current.querySelectorAll<HTMLElement>('[data-flip]')) {
      // Inside the list: what lies around it may move, or be measured from elsewhere while it does.
      const { offsetLeft, offsetTop } =
        row.offsetParent === list.current ? { offsetLeft: 0, offsetTop: 0 } : list.current;
      const [left, top] = [row.offsetLeft - offsetLeft, row.offsetTop - offsetTop];
      const key = row.dataset.flip ?? '';
      places.current.set(key, { left, top });
      const old = before.get(key);
      if (!animate || !old || (old.left === left && old.top === top) || reducedMotion()) continue;
      const from = `${old.left - left}px ${old.top - top}px`;
      row.animate({ translate: [from, '0 0'] }, { duration: 450, easing: 'cubic-bezier(.2,.7,.2,1)' });
    }
  });
}

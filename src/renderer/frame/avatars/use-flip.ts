import { type RefObject, useLayoutEffect, useRef } from 'react';
import { reducedMotion } from '../../themes/reduced-motion.ts';

/** Lets the rows of a list, each marked with `data-flip` and its key, glide to their new places in another order. */
export function useFlip(list: RefObject<HTMLElement | null>, animate: boolean) {
  const places = useRef(new Map<string, number>());
  // After every rendering, since any of them may have moved a row.
  useLayoutEffect(() => {
    const before = places.current;
    places.current = new Map();
    if (!list.current) return;
    for (const row of list.current.querySelectorAll<HTMLElement>('[data-flip]')) {
      // Inside the list: what lies around it may move, or be measured from elsewhere while it does.
      const top = row.offsetParent === list.current ? row.offsetTop : row.offsetTop - list.current.offsetTop;
      const key = row.dataset.flip ?? '';
      places.current.set(key, top);
      const old = before.get(key);
      if (!animate || old === undefined || old === top || reducedMotion()) continue;
      row.animate({ translate: [`0 ${old - top}px`, '0 0'] }, { duration: 450, easing: 'cubic-bezier(.2,.7,.2,1)' });
    }
  });
}

import { type RefObject, useEffect } from 'react';
import { reducedMotion, springEasing } from '../../themes/reduced-motion.ts';

/** The last count that any bar showed: one that changed meanwhile pops in the next bar. */
let shownCount: number | null = null;

export function useCountPop(element: RefObject<HTMLElement | null>, count: number | null) {
  useEffect(() => {
    if (count === null) return;
    const before = shownCount;
    shownCount = count;
    if (before === null || before === count || reducedMotion()) return;
    element.current?.animate(
      [
        { scale: 1, easing: 'cubic-bezier(0.2, 0, 0, 1)' },
        { scale: 1.35, offset: 0.22, easing: springEasing() },
        { scale: 1 },
      ],
      520,
    );
  }, [element, count]);
}

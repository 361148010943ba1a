import { type RefObject, useEffect, useLayoutEffect } from 'react';

/**
 * Whoever works by keyboard keeps the focus while what they use gives way to something else: a button to the list that it
 * has found, a row to its panel, a panel to the next. Controls that do the same carry the same `data-control`.
 */

/** The control that had the focus, "" for any other; null while nobody gives it away. */
let handed: string | null = null;

const HANDED_MS = 100;

function take(place: HTMLElement | null, onlySame: boolean) {
  if (handed === null || !place) return;
  const control = (name: string) => place.querySelector<HTMLElement>(`[data-control${name}]:not(:disabled)`);
  const same = control(`="${handed}"`);
  const next = onlySame ? same : (same ?? control('="clip"') ?? control(''));
  if (!next) return;
  handed = null;
  next.focus({ preventScroll: true });
}

/**
 * What comes in place of something else takes the focus over from it: "first" before all others that come at the same
 * time, "same" only for the same control, and "never" only gives it away.
 */
export function useFocusHandover(
  place: RefObject<HTMLElement | null>,
  takes: 'first' | 'same' | 'later' | 'never' = 'later',
) {
  useLayoutEffect(() => {
    const element = place.current;
    if (takes === 'first' || takes === 'same') take(element, takes === 'same');
    return () => {
      const focused = document.activeElement;
      if (!focused || !element?.contains(focused)) return;
      handed = focused.closest<HTMLElement>('[data-control]')?.dataset.control ?? '';
      setTimeout(() => {
        handed = null;
      }, HANDED_MS);
    };
  }, [place, takes]);
  useEffect(() => {
    if (takes === 'later') take(place.current, false);
  }, [place, takes]);
}

import { type RefObject, useLayoutEffect } from 'react';
import { reducedMotion } from '../../themes/reduced-motion.ts';

const SLIDE: KeyframeAnimationOptions = { duration: 280, easing: 'cubic-bezier(0.3, 0.7, 0.2, 1)' };
const FADE_MS = 180;

/** The place of the tab that the last bar lit, or -1: the pill slides on from there, in a bar of another screen. */
let lastPlace = -1;

const placeOf = ({ offsetLeft, offsetWidth }: HTMLElement) => ({
  translate: `${offsetLeft}px`,
  width: `${offsetWidth}px`,
});

/** Keeps the pill behind the tab with the class `on`. */
export function useSlidingPill(
  nav: RefObject<HTMLElement | null>,
  pill: RefObject<HTMLElement | null>,
  screen: string,
) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: another screen lights another tab
  useLayoutEffect(() => {
    const highlight = pill.current;
    const tabs = [...(nav.current?.querySelectorAll<HTMLElement>(':scope > a') ?? [])];
    if (!highlight) return;
    const place = tabs.findIndex((tab) => tab.classList.contains('on'));
    const [previous, current] = [tabs[lastPlace], tabs[place]];
    lastPlace = place;

    const follow = () => Object.assign(highlight.style, current ? placeOf(current) : {}, { opacity: current ? 1 : 0 });
    follow();
    const sizes = new ResizeObserver(follow);
    for (const tab of tabs) sizes.observe(tab);

    if (previous !== current && !reducedMotion()) move(highlight, previous, current);
    return () => sizes.disconnect();
  }, [nav, pill, screen]);
}

function move(highlight: HTMLElement, previous: HTMLElement | undefined, current: HTMLElement | undefined) {
  if (previous && current) {
    const [from, to] = [previous, current].map((tab) => getComputedStyle(tab).color) as [string, string];
    highlight.animate([placeOf(previous), placeOf(current)], SLIDE);
    current.animate({ color: [from, to] }, SLIDE);
    previous.animate({ color: [to, from] }, SLIDE);
  } else if (current) {
    highlight.animate({ opacity: [0, 1] }, FADE_MS);
  } else if (previous) {
    const there = placeOf(previous);
    highlight.animate(
      [
        { ...there, opacity: 1 },
        { ...there, opacity: 0 },
      ],
      FADE_MS,
    );
  }
}

import { type RefObject, useLayoutEffect } from 'react';

/** What a bar gives up when it is short of room, in this order; top-bar.css says what each does. */
const SQUEEZES = ['data-nav-icons', 'data-compact', 'data-icon-buttons', 'data-wrap-actions'];

/** Where to begin: a narrower bar never gets by with less. */
const firstLevel = (width: number) => (width <= 720 ? 2 : width <= 1280 ? 1 : 0);

const SPARE_PX = 0.5;
const OFF_CENTRE_PX = 1.5;

/** Where the bar's contents may stand. */
function room(bar: HTMLElement) {
  const { left, right } = bar.getBoundingClientRect();
  const { paddingLeft, paddingRight } = getComputedStyle(bar);
  return { left: left + Number.parseFloat(paddingLeft), right: right - Number.parseFloat(paddingRight) };
}

function fits(bar: HTMLElement) {
  const { right } = room(bar);
  return [...bar.children].every((part) => part.getBoundingClientRect().right <= right + SPARE_PX);
}

function isCentred(bar: HTMLElement) {
  const { left, right } = room(bar);
  const nav = bar.querySelector(':scope > nav')?.getBoundingClientRect();
  return !nav || Math.abs((nav.left + nav.right) / 2 - (left + right) / 2) <= OFF_CENTRE_PX;
}

/** Takes the first squeeze that fits. A bar whose actions fold also keeps its tabs in the middle, or folds them. */
function squeeze(bar: HTMLElement) {
  const foldable = bar.querySelector('.fold-button') !== null;
  for (let level = firstLevel(bar.offsetWidth); level <= SQUEEZES.length; level++) {
    for (const [place, attribute] of SQUEEZES.entries()) bar.toggleAttribute(attribute, place < level);
    bar.removeAttribute('data-fold');
    if (fits(bar) && (!foldable || isCentred(bar))) return;
    if (!foldable) continue;
    bar.setAttribute('data-fold', '');
    if (fits(bar)) return;
  }
}

/** Fits the bar anew whenever its width or anything in it changes. */
export function useFitToWindow(element: RefObject<HTMLElement | null>) {
  useLayoutEffect(() => {
    const bar = element.current;
    if (!bar) return;
    let width = bar.offsetWidth;
    squeeze(bar);
    const size = new ResizeObserver(() => {
      if (bar.offsetWidth === width) return;
      width = bar.offsetWidth;
      squeeze(bar);
    });
    size.observe(bar);
    const contents = new MutationObserver(() => squeeze(bar));
    contents.observe(bar, { childList: true, characterData: true, subtree: true });
    document.fonts.ready.then(() => bar.isConnected && squeeze(bar));
    return () => {
      size.disconnect();
      contents.disconnect();
    };
  }, [element]);
}

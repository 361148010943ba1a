import { type RefObject, useCallback, useEffect, useLayoutEffect, useRef } from 'react';
import type { Zoom } from './zoom.ts';

const CENTRE = { x: 0.5, y: 0.5 };

/**
 * Keeps what is in the middle of the view there, whatever changes size: the window, the graphics that reach past the
 * frame, or the whole screen when the frame was there. Another zoom shows the frame's own middle.
 */
export function useKeptView(view: RefObject<HTMLElement | null>, zoom: Zoom) {
  /** The point of the frame in the middle of the view, as shares of the frame's size. */
  const middle = useRef(CENTRE);
  const keep = useCallback(() => {
    if (!view.current) return;
    const { x, y, frame } = shownBy(view.current);
    view.current.scrollBy((middle.current.x - x) * frame.width, (middle.current.y - y) * frame.height);
  }, [view]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another zoom starts from the middle
  useLayoutEffect(() => {
    middle.current = CENTRE;
    keep();
  }, [keep, zoom]);
  useEffect(() => {
    const element = view.current;
    const room = element?.firstElementChild;
    if (!element || !room) return;
    const sizes = new ResizeObserver(keep);
    sizes.observe(element);
    sizes.observe(room, { box: 'border-box' });
    const scrolled = () => {
      // The whole screen has nothing to scroll.
      if (!document.fullscreenElement) middle.current = shownBy(element);
    };
    element.addEventListener('scroll', scrolled);
    return () => {
      sizes.disconnect();
      element.removeEventListener('scroll', scrolled);
    };
  }, [view, keep]);
}

function shownBy(view: HTMLElement) {
  const frame = view.querySelector('.sv-frame')?.getBoundingClientRect();
  if (!frame?.width) return { ...CENTRE, frame: new DOMRect() };
  const { left, top } = view.getBoundingClientRect();
  return {
    x: (left + view.clientWidth / 2 - frame.left) / frame.width,
    y: (top + view.clientHeight / 2 - frame.top) / frame.height,
    frame,
  };
}

/**
 * Follows a pressed pointer until it is let go, or the system takes it away. The element keeps the pointer, so it must
 * be one that stays whatever the gesture redraws. A move that answers true is made again with the next frame.
 */
export function followPointer(
  element: Element & GlobalEventHandlers,
  press: PointerEvent,
  move: (event: PointerEvent) => unknown,
  end: (released: boolean) => void,
) {
  const listening = new AbortController();
  const { signal } = listening;
  const only = (react: (event: PointerEvent) => void) => (event: PointerEvent) => {
    if (event.pointerId === press.pointerId) react(event);
  };
  let frame = 0;
  const follow = (event: PointerEvent) => {
    cancelAnimationFrame(frame);
    // A pointer that rests where the lanes scroll goes on moving over them.
    if (move(event)) frame = requestAnimationFrame(() => follow(event));
  };
  const finish = (released: boolean) =>
    only(() => {
      cancelAnimationFrame(frame);
      listening.abort();
      end(released);
    });
  press.preventDefault();
  element.setPointerCapture(press.pointerId);
  element.addEventListener('pointermove', only(follow), { signal });
  element.addEventListener('pointerup', finish(true), { signal });
  element.addEventListener('pointercancel', finish(false), { signal });
  // An element that is taken away meanwhile loses the pointer at the document.
  document.addEventListener('lostpointercapture', finish(false), { signal });
}

/** Scrolls the lanes by some pixels when the pointer is near one of their edges, or beyond it; answers whether it did. */
export function scrollNearEdge(
  scroller: HTMLElement,
  { clientX }: PointerEvent,
  names: number,
  zone: number,
  speed: (depth: number) => number,
): boolean {
  const { left, right } = scroller.getBoundingClientRect();
  const from = scroller.scrollLeft;
  const before = left + names + zone - clientX;
  const after = clientX - (right - zone);
  if (before > 0) scroller.scrollLeft -= speed(before);
  else if (after > 0) scroller.scrollLeft += speed(after);
  return scroller.scrollLeft !== from;
}

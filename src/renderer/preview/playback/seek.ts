/** Where each element is to go once it has found the frame that it searches. */
const next = new WeakMap<HTMLMediaElement, { to: number; src: string }>();

/** The place that an element is on, or on its way to. */
export const placeOf = (element: HTMLMediaElement) => next.get(element)?.to ?? element.currentTime;

/**
 * Moves an element. Dragging the playhead asks for more frames than can be found, and a search that is broken off shows
 * none: a still element finishes each, and then goes to the newest place asked for.
 */
export function seek(element: HTMLMediaElement, to: number) {
  const { src } = element;
  if (!element.seeking || !element.paused) {
    next.delete(element);
    element.currentTime = to;
    return;
  }
  const isWaiting = next.get(element)?.src === src;
  next.set(element, { to, src });
  if (isWaiting) return;
  const goOn = () => {
    const wish = next.get(element);
    next.delete(element);
    if (wish?.src === element.src) element.currentTime = wish.to;
  };
  element.addEventListener('seeked', goOn, { once: true });
}

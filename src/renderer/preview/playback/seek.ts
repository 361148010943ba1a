/** A time on the border of two frames means the later one, however the sum of frames that led to it was rounded. */
const INTO_FRAME = 0.0005;

/** Still elements that are searching a frame, or drawing it, and where each is to go then. */
const searching = new WeakMap<HTMLMediaElement, { next?: number }>();

/** The place that an element is on, or on its way to. */
export const placeOf = (element: HTMLMediaElement) => searching.get(element)?.next ?? element.currentTime;

/** Whether an element still has a frame to find: this one, or one that was asked for meanwhile. */
export const isSearching = (element: HTMLMediaElement) => element.seeking || searching.get(element)?.next !== undefined;

/**
 * Moves an element. Dragging the playhead asks for more frames than can be shown. A still element finishes each search
 * and draws what it found before it goes to the newest place asked for: the browser drops a frame that comes while it
 * still draws the one before, and would go on showing that.
 */
export function seek(element: HTMLMediaElement, time: number) {
  const to = time + INTO_FRAME;
  if (!element.paused) {
    element.currentTime = to;
    return;
  }
  const search = searching.get(element);
  if (search) search.next = to;
  else searchStill(element, to);
}

/** Sends an element that is about to play to its newest place at once. */
export function hurry(element: HTMLMediaElement) {
  const next = searching.get(element)?.next;
  searching.delete(element);
  if (next !== undefined) element.currentTime = next;
}

function searchStill(element: HTMLMediaElement, to: number) {
  const search: { next?: number } = {};
  searching.set(element, search);
  const done = new AbortController();
  const drawn = () => {
    if (searching.get(element) !== search) return;
    searching.delete(element);
    if (search.next !== undefined) searchStill(element, search.next);
  };
  element.addEventListener(
    'seeked',
    () => {
      done.abort();
      requestAnimationFrame(() => requestAnimationFrame(drawn));
    },
    { signal: done.signal },
  );
  // Another file ends the search without a word.
  element.addEventListener(
    'emptied',
    () => {
      done.abort();
      if (searching.get(element) === search) searching.delete(element);
    },
    { signal: done.signal },
  );
  element.currentTime = to;
}

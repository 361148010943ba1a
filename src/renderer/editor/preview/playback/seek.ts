/** A time on the border of two frames means the later one, however the sum of frames that led to it was rounded. */
const INTO_FRAME = 0.0005;
/**
 * The browser drops a frame that comes while it still draws the one before, and goes on showing that. So the last of
 * several that came so quickly, in milliseconds, is found once more after a moment without any.
 */
const QUICK_MS = 500;
const CALM_MS = 60;

interface Search {
  /** Where to go once this frame is found. */
  next?: number;
}

/** Still elements that are on their way to a frame. */
const searching = new WeakMap<HTMLMediaElement, Search>();
/** When each found its last one. */
const found = new WeakMap<HTMLMediaElement, number>();

/** The place that an element is on, or on its way to. */
export const placeOf = (element: HTMLMediaElement) => searching.get(element)?.next ?? element.currentTime;

/**
 * Moves an element. Dragging the playhead asks for more frames than can be found, and a search that is broken off shows
 * none: a still element finishes each, and then goes to the newest place asked for.
 */
export function seek(element: HTMLMediaElement, time: number) {
  const to = time + INTO_FRAME;
  const search = searching.get(element);
  if (!element.paused) element.currentTime = to;
  else if (search) search.next = to;
  else searchStill(element, to);
}

/** Sends an element that is about to play to its newest place at once. */
export function hurry(element: HTMLMediaElement) {
  const next = searching.get(element)?.next;
  searching.delete(element);
  if (next !== undefined) element.currentTime = next;
}

function searchStill(element: HTMLMediaElement, to: number, isRepeated = false) {
  const search: Search = {};
  const listening = new AbortController();
  const { signal } = listening;
  const isCurrent = () => searching.get(element) === search;
  const onFound = () => {
    listening.abort();
    const sinceLast = performance.now() - (found.get(element) ?? 0);
    found.set(element, performance.now());
    if (!isCurrent()) return;
    if (search.next !== undefined) searchStill(element, search.next);
    else if (isRepeated || sinceLast > QUICK_MS) searching.delete(element);
    else setTimeout(repeat, CALM_MS);
  };
  const repeat = () => {
    if (!isCurrent()) return;
    if (search.next !== undefined) searchStill(element, search.next);
    // To the very same place the browser would not search at all.
    else searchStill(element, to + INTO_FRAME, true);
  };
  // Another file ends the search without a word.
  const onOtherFile = () => {
    listening.abort();
    if (isCurrent()) searching.delete(element);
  };
  element.addEventListener('seeked', onFound, { signal });
  element.addEventListener('emptied', onOtherFile, { signal });
  searching.set(element, search);
  element.currentTime = to;
}

import { hurry, placeOf, seek } from './seek.ts';

/** The video element that plays the main track. */
export interface Reel {
  /** A React ref. */
  hold(element: HTMLVideoElement): () => void;
  element(): HTMLVideoElement | undefined;
  /** Seconds that the last search took. */
  took(): number;
  load(src: string): void;
  /** A slack leaves a video alone that is nearer than that. */
  seek(to: number, slack?: number): void;
  play(rate: number, keepPitch?: boolean): void;
  pause(): void;
}

/** Tells whenever there is another element, and whenever it has a new frame to show. */
export function reel(onElement: () => void, onFrame: () => void): Reel {
  let element: HTMLVideoElement | undefined;
  let search: Search = { took: 0 };

  return {
    hold: (held) => {
      element = held;
      search = { took: 0 };
      const stop = timeSearches(held, search);
      held.addEventListener('seeked', onFrame);
      held.addEventListener('loadeddata', onFrame);
      onElement();
      return () => {
        stop();
        held.removeEventListener('seeked', onFrame);
        held.removeEventListener('loadeddata', onFrame);
        letGo(held);
        if (element === held) element = undefined;
      };
    },
    element: () => element,
    took: () => search.took,
    load: (src) => {
      if (!element || element.getAttribute('src') === src) return;
      element.src = src;
    },
    seek: (to, slack = 0) => {
      if (element && (slack === 0 || Math.abs(placeOf(element) - to) > slack)) seek(element, to);
    },
    play: (rate, keepPitch = element?.preservesPitch) => {
      if (!element) return;
      if (keepPitch !== undefined) element.preservesPitch = keepPitch;
      setRate(element, rate);
      start(element);
    },
    pause: () => element?.pause(),
  };
}

interface Search {
  since?: number;
  took: number;
}

/** Measures how long an element takes to find a frame. Answers how to stop. */
export function timeSearches(element: HTMLMediaElement, search: Search): () => void {
  const listening = new AbortController();
  const { signal } = listening;
  element.addEventListener('seeking', () => (search.since = performance.now()), { signal });
  element.addEventListener(
    'seeked',
    () => {
      if (search.since !== undefined) search.took = (performance.now() - search.since) / 1000;
      delete search.since;
    },
    { signal },
  );
  return () => listening.abort();
}

/** Small differences don't count: every change of the rate disturbs the sound. */
export function setRate(element: HTMLMediaElement, rate: number) {
  if (Math.abs(element.playbackRate - rate) > 0.01 * rate) element.playbackRate = rate;
}

/** An element that refuses to play is asked again with the next change. */
export function start(element: HTMLMediaElement) {
  if (!element.paused) return;
  hurry(element);
  element.play().catch(() => {});
}

/** Frees the file and its decoder at once, and not only when the element is collected. */
export function letGo(element: HTMLMediaElement) {
  element.pause();
  element.removeAttribute('src');
  element.load();
}

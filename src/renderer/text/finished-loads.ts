import { useSyncExternalStore } from 'react';

let finished = 0;
let isFollowed = false;
const listeners = new Set<() => void>();

/** How often fonts and emoji have finished loading: what was measured or drawn before may be wrong since. */
export function finishedLoads(): number {
  if (!isFollowed) document.fonts.addEventListener('loadingdone', countLoad);
  isFollowed = true;
  return finished;
}

/** For whoever goes on with a font as soon as it is there: the page's own event comes a little later. */
export function countLoad() {
  finished += 1;
  for (const listener of listeners) listener();
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

export const useFinishedLoads = () => useSyncExternalStore(subscribe, finishedLoads);

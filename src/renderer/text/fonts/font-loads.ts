import { useSyncExternalStore } from 'react';

/** How often fonts have finished loading: what was measured or drawn before may be wrong since. */
let finished = 0;
let isFollowed = false;
const listeners = new Set<() => void>();

export function fontLoads(): number {
  if (!isFollowed) {
    isFollowed = true;
    document.fonts.addEventListener('loadingdone', () => {
      finished += 1;
      for (const listener of listeners) listener();
    });
  }
  return finished;
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

export const useFontLoads = () => useSyncExternalStore(subscribe, fontLoads);

import { useSyncExternalStore } from 'react';

/** Whether graphics may hang past the edges of the video. It is on again whenever the application starts. */
let unlocked = true;
const listeners = new Set<() => void>();

export const graphicsUnlocked = () => unlocked;

export function unlockGraphics(on: boolean) {
  unlocked = on;
  for (const listener of listeners) listener();
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

export const useGraphicsUnlocked = () => useSyncExternalStore(subscribe, graphicsUnlocked);

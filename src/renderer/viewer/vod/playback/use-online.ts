import { useSyncExternalStore } from 'react';

const subscribe = (listener: () => void) => {
  const events = ['online', 'offline'];
  for (const event of events) addEventListener(event, listener);
  return () => {
    for (const event of events) removeEventListener(event, listener);
  };
};

/** Whether the computer has a network, as far as the system says. */
export const useOnline = () => useSyncExternalStore(subscribe, () => navigator.onLine);

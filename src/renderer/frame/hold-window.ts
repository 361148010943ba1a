import { storeOf, useStore } from '../stores/store.ts';

/** Renders that only the page knows of: the queue gets them once their clips are finished and drawn. */
const unqueued = storeOf(0);

/** Whether closing the window would lose a render. */
export const useIsWindowHeld = () => useStore(unqueued) > 0;

/** Has whoever closes the window asked first. Answers how to let go. */
export function holdForRender(): () => void {
  count(1);
  return () => count(-1);
}

function count(change: number) {
  const wasHeld = unqueued.current() > 0;
  unqueued.emit(unqueued.current() + change);
  const isHeld = unqueued.current() > 0;
  if (isHeld === wasHeld) return;
  if (isHeld) addEventListener('beforeunload', hold);
  else removeEventListener('beforeunload', hold);
  strovia.holdForRender(isHeld).catch(() => {});
}

const hold = (event: Event) => event.preventDefault();

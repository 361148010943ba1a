import { storeOf, useStore } from '../stores/store.ts';

/** Projects whose renders only the page knows of: the queue gets them once their clips are finished and drawn. */
const onTheirWay = storeOf<readonly string[]>([]);

export const clipsOnTheirWay = onTheirWay.current;
export const useClipsOnTheirWay = () => useStore(onTheirWay);

/** Whether closing the window would lose a render. */
export const useIsWindowHeld = () => useClipsOnTheirWay().length > 0;

/** Has whoever closes the window asked first. Answers how to let go. */
export function holdForRender(projectId: string): () => void {
  change([...clipsOnTheirWay(), projectId]);
  return () => {
    const held = clipsOnTheirWay();
    change(held.toSpliced(held.indexOf(projectId), 1));
  };
}

function change(projectIds: readonly string[]) {
  const wasHeld = clipsOnTheirWay().length > 0;
  onTheirWay.emit(projectIds);
  const isHeld = projectIds.length > 0;
  if (isHeld === wasHeld) return;
  if (isHeld) addEventListener('beforeunload', hold);
  else removeEventListener('beforeunload', hold);
  strovia.holdForRender(isHeld).catch(() => {});
}

const hold = (event: Event) => event.preventDefault();

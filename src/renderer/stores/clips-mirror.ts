import type { ClipsDocument } from '../../shared/clips/clips-document.ts';
import { mirror } from './mirror.ts';
import { useStore } from './store.ts';

const store = mirror<ClipsDocument>(
  (hear) => strovia.onClips(hear),
  () => strovia.getClips(),
);

/** Those of this moment, for code that acts on a press. */
export const currentClips = store.current;

export const useClips = () => useStore(store);

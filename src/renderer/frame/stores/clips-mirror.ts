import type { ClipsDocument } from '../../../shared/clips/clips-document.ts';
import { mirror, useStore } from './bridge-store.ts';

const store = mirror<ClipsDocument>(
  (hear) => strovia.onClips(hear),
  () => strovia.getClips(),
);

export const useClips = () => useStore(store);

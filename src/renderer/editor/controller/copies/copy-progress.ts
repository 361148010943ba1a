import { useSyncExternalStore } from 'react';
import { storeOf } from '../../../stores/store.ts';

/** The last that was heard of each copy: percent, or null while it waits for another one. */
const progress = storeOf<ReadonlyMap<string, number | null>>(new Map());
let isListening = false;

export function listenForProgress() {
  if (isListening) return;
  isListening = true;
  strovia.onPreviewCopyProgress(({ mediaId, percent }) => {
    progress.emit(new Map(progress.current()).set(mediaId, percent));
  });
}

export function forgetProgress(mediaId: string) {
  const rest = new Map(progress.current());
  if (rest.delete(mediaId)) progress.emit(rest);
}

/** Undefined before anything was heard. */
const copyProgress = (mediaId: string) => progress.current().get(mediaId);
export const useCopyProgress = (mediaId: string) =>
  useSyncExternalStore(progress.subscribe, () => copyProgress(mediaId));

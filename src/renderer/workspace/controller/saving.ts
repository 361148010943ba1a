import type { Project } from '../../../shared/project/document.ts';
import { failureReason } from '../../../shared/words/failure.ts';
import type { EditorStore } from './editor-store.ts';

const RETRY_MS = 5000;

export interface Saving {
  /** Saves the newest project; answers whether that worked. */
  saveLatest(): Promise<boolean>;
}

/** Saves the clip after every change. Saves don't wait for each other; what the newest comes to is what counts. */
export function saving({ now, set, subscribe }: EditorStore): Saving & { follow: () => () => void } {
  let saved: Project | undefined;
  let saves = 0;
  let retry: ReturnType<typeof setInterval> | undefined;

  async function saveLatest() {
    const project = now().base?.present;
    if (!project) return false;
    saves += 1;
    const mine = saves;
    try {
      await strovia.saveProject(project);
      if (mine === saves) set({ saveFailure: null });
      return true;
    } catch (error) {
      if (mine === saves) set({ saveFailure: failureReason(error) });
      return false;
    }
  }

  function onChange() {
    const { base, saveFailure } = now();
    if (base && base.present !== saved) {
      saved = base.present;
      void saveLatest();
    }
    if (saveFailure === null) {
      clearInterval(retry);
      retry = undefined;
    } else retry ??= setInterval(saveLatest, RETRY_MS);
  }

  return {
    saveLatest,
    follow: () => {
      const stop = subscribe(onChange);
      return () => {
        stop();
        clearInterval(retry);
      };
    },
  };
}

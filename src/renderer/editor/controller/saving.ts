import type { Project } from '../../../shared/project/document.ts';
import { type FailureReason, failureReason } from '../../../shared/words/failure.ts';
import { editorMessages } from '../words/editor-messages.ts';
import { controllerMessages } from './controller-messages.ts';
import type { EditorStore } from './editor-store.ts';
import { leaveField } from './leave-field.ts';
import { type Notes, words } from './notes.ts';

export interface SavingFacts {
  /** Why the newest save failed; null when it did not. */
  saveFailure: FailureReason | null;
  /** What the main process was given last: it knows of no other video. */
  saved: Project | null;
}

export const SAVING: SavingFacts = { saveFailure: null, saved: null };

const RETRY_MS = 5000;

export interface Saving {
  /** Saves the newest project; answers whether that worked. */
  saveLatest(): Promise<boolean>;
  /** Saves because the user asked for it, and says so. */
  saveNow(): Promise<void>;
  /**
   * Saves a project that is to show next: one of the clip's, or the design of a template on that clip. If that fails, it
   * says so, and the one on show stays the open one.
   */
  saveFirst(project: Project, clipId?: string): Promise<boolean>;
}

/** Saves don't wait for each other: the main process keeps the last one, and only what becomes of that one counts. */
export function saving({ now, set, subscribe }: EditorStore, { notify, notifyFailed }: Notes) {
  let saves = 0;
  let running = 0;

  async function saveLatest() {
    const { base, design, hasEnded } = now();
    // A save makes its project the open one, in the place of the one that the user has gone on to.
    if (!base || hasEnded) return false;
    saves += 1;
    const mine = saves;
    running += 1;
    const failure = await strovia.saveProject(base.present, design?.kept.present.id).then(() => null, failureReason);
    running -= 1;
    if (mine === saves) set({ saveFailure: failure, ...(failure === null && { saved: base.present }) });
    return failure === null;
  }

  async function saveNow() {
    if (await saveLatest()) notify(words()(controllerMessages.savedNow));
  }

  async function saveFirst(project: Project, clipId?: string) {
    try {
      await strovia.saveProject(project, clipId);
      return true;
    } catch (error) {
      notifyFailed(words()(editorMessages.changesNotSaved), error);
      void saveLatest();
      return false;
    }
  }

  /** Saves after every change, and again and again while that fails. Answers how to end it. */
  function followSaves(): () => void {
    let saved: Project | undefined;
    let endRetry: (() => void) | undefined;
    const unsubscribe = subscribe(() => {
      const { base, saveFailure } = now();
      if (base && base.present !== saved) {
        saved = base.present;
        void saveLatest();
      }
      if (saveFailure !== null) endRetry ??= retry(saveLatest);
      else {
        endRetry?.();
        endRetry = undefined;
      }
    });
    addEventListener('beforeunload', saveLastWords);
    return () => {
      removeEventListener('beforeunload', saveLastWords);
      unsubscribe();
      endRetry?.();
    };
  }

  /** What a closing page sends may never arrive: it holds its window until that is saved. */
  function saveLastWords(event: Event) {
    leaveField();
    if (running > 0) event.preventDefault();
  }

  return { saveLatest, saveNow, saveFirst, followSaves };
}

/** Tries again every few seconds, and holds the window meanwhile: closing it would lose something. */
function retry(save: () => Promise<boolean>): () => void {
  const timer = setInterval(save, RETRY_MS);
  const hold = (event: Event) => event.preventDefault();
  addEventListener('beforeunload', hold);
  return () => {
    clearInterval(timer);
    removeEventListener('beforeunload', hold);
  };
}

import type { Editing } from './editing/editing.ts';
import { keepHistory, restoreHistory } from './editing/editor-session.ts';
import { startHistory } from './editing/history.ts';
import type { EditorStore } from './editor-store.ts';

export interface OpeningFacts {
  /** The screen has gone, or is about to: what is said here now, nobody sees. */
  hasEnded: boolean;
}

export const OPENING: OpeningFacts = { hasEnded: false };

/** Opens the project that the main process holds, with the steps of an earlier visit. Answers how to forget that. */
export function openProject({ set }: EditorStore, { replaceHistory }: Editing, userId: string): () => void {
  let isWanted = true;
  strovia.getProject().then((project) => {
    if (!isWanted) return;
    const history = restoreHistory(userId, project) ?? startHistory(project);
    const { present } = history;
    // A fresh clip asks once to be seen whole.
    if (present.fitTimeline) set({ fitWanted: true });
    replaceHistory(present.fitTimeline ? { ...history, present: { ...present, fitTimeline: false } } : history);
  });
  return () => {
    isWanted = false;
  };
}

/** Keeps every step for the next visit, and tells once that the user has edited the clip. */
export function followSteps({ now, subscribe }: EditorStore, userId: string): () => void {
  let last = now().base;
  let reported: string | undefined;
  return subscribe(() => {
    const { base } = now();
    if (!base || base === last) return;
    last = base;
    keepHistory(userId, base);
    const { id } = base.present;
    if (base.past.length === 0 || reported === id) return;
    reported = id;
    strovia.projectEdited(id).catch(() => {});
  });
}

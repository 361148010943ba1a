import type { Project } from '../project/document.ts';

/** The open project and the steps around it, each a whole project that shares what it can with the next. */
export interface EditHistory {
  /** Oldest first. */
  past: readonly Project[];
  present: Project;
  /** What was undone since the last edit, the next to redo first. */
  future: readonly Project[];
}

const MOST_STEPS = 120;

export function startHistory(present: Project): EditHistory {
  return { past: [], present, future: [] };
}

/** An edit that was refused hands back the present record itself and makes no step. */
export function withEdit(history: EditHistory, project: Project): EditHistory {
  if (project === history.present) return history;
  return { past: [...history.past, history.present].slice(-MOST_STEPS), present: project, future: [] };
}

export function undo(history: EditHistory): EditHistory {
  const present = history.past.at(-1);
  if (!present) return history;
  return { past: history.past.slice(0, -1), present, future: [history.present, ...history.future] };
}

export function redo(history: EditHistory): EditHistory {
  const [present, ...future] = history.future;
  if (!present) return history;
  return { past: [...history.past, history.present], present, future };
}

/** For facts that arrive late and hold whatever step the user goes back to. */
export function inEverySnapshot(history: EditHistory, change: (project: Project) => Project): EditHistory {
  return { past: history.past.map(change), present: change(history.present), future: history.future.map(change) };
}

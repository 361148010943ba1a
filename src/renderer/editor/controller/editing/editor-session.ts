import type { Project } from '../../../../shared/project/document.ts';
import { validateProject } from '../../../../shared/project/parse.ts';
import { sameValue } from '../../../../shared/project/same-value.ts';
import type { EditHistory } from './history.ts';

/** What the last Editor left behind, so that its steps can still be undone when the user comes back to the clip. */
let kept: { userId: string; history: EditHistory } | null = null;

export function keepHistory(userId: string, history: EditHistory) {
  kept = { userId, history };
}

/** Gives the history back if it is the same user's and ends in this very project; else it is forgotten. */
export function restoreHistory(userId: string, project: Project): EditHistory | null {
  if (kept?.userId !== userId || !isSameProject(kept.history.present, project)) kept = null;
  return kept?.history ?? null;
}

function isSameProject(one: Project, other: Project): boolean {
  if (one.id !== other.id) return false;
  try {
    return sameValue(validateProject(one), validateProject(other));
  } catch {
    return false;
  }
}

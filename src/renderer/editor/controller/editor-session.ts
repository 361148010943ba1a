import type { EditHistory } from '../../../shared/edits/history.ts';
import type { Project } from '../../../shared/project/document.ts';
import { validateProject } from '../../../shared/project/parse.ts';
import { sameValue } from '../../../shared/project/same-value.ts';
import type { TemplateDesign } from './templates/design.ts';

/** What an Editor leaves behind, so that the user can go on with it when they come back. */
interface EditorSnapshot {
  readonly history: EditHistory;
  /** Of the template that the history is a look of. */
  readonly design: TemplateDesign | null;
}

let kept: { userId: string; snapshot: EditorSnapshot } | null = null;

export function keepSnapshot(userId: string, snapshot: EditorSnapshot) {
  kept = { userId, snapshot };
}

/** The design that waits here; the main process gives it to nobody else. */
export const keptDesignId = (userId: string): string | undefined =>
  kept?.userId === userId && kept.snapshot.design ? kept.snapshot.history.present.id : undefined;

/** Gives the snapshot back if it is the same user's and ends in this very project; else it is forgotten. */
export function restoreSnapshot(userId: string, project: Project): EditorSnapshot | null {
  if (kept?.userId !== userId || !endsIn(kept.snapshot.history, project)) kept = null;
  return kept?.snapshot ?? null;
}

/** Puts the clip in the place of a design that ended, perhaps after the Editor was left. */
export function replaceDesign(designId: string, snapshot: EditorSnapshot) {
  if (kept?.snapshot.history.present.id === designId) kept = { ...kept, snapshot };
}

/** Whether nobody else has changed the project since. */
export function endsIn({ present }: EditHistory, project: Project): boolean {
  if (present.id !== project.id) return false;
  try {
    return sameValue(validateProject(present), validateProject(project));
  } catch {
    return false;
  }
}

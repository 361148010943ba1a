import { deleteClips } from '../../../shared/edits/delete-clips.ts';
import { duplicateSelection } from '../../../shared/edits/duplicate.ts';
import { splitAllAt, splitAt } from '../../../shared/edits/split.ts';
import { removeTransition, selectedTransition } from '../../../shared/edits/transition-edits.ts';
import type { Edge } from '../../../shared/edits/trim.ts';
import { trimToPlayhead } from '../../../shared/edits/trim-to-playhead.ts';
import type { Project } from '../../../shared/project/document.ts';
import { clipAt, findItem, laneOf } from '../../../shared/project/queries.ts';
import { clipEnd, isUnder } from '../../../shared/project/time.ts';
import { newId } from '../../frame/new-id.ts';
import type { Editor } from '../controller/editor.ts';
import type { EditorState } from '../controller/editor-state.ts';
import { words } from '../controller/notes.ts';
import { reportFacecam } from '../controller/tell-of-facecams.ts';
import { commandMessages } from './command-messages.ts';

/** In seconds. */
const SAME_LENGTH = 1e-6;

/** Splits the selected items at the playhead, or the footage there when none but clips of them lie there. */
export function split(editor: Editor) {
  const { now, notify } = editor;
  const { project, selection, time } = now();
  if (!project) return;
  const own = selection.filter((id) => {
    const found = findItem(project, id);
    return found && found.lane !== 'video' && isUnder(found.item, time);
  });
  const splitOwn = (present: Project) => own.reduce((next, id) => splitAt(next, time, newId, id), present);
  cutBy(editor, (present) => (own.length > 0 ? splitOwn(present) : splitAt(present, time, newId)));
  notify(words()(own.length > 0 ? commandMessages.selectionSplit : commandMessages.clipSplit));
}

export function splitAll(editor: Editor) {
  const { time } = editor.now();
  cutBy(editor, (project) => splitAllAt(project, time, newId));
  editor.notify(words()(commandMessages.allTracksSplit));
}

function cutBy({ now, edit }: Editor, change: (project: Project) => Project) {
  const before = now().history?.present;
  edit(change, 'even if same');
  const after = new Map(now().history?.present.facecams.map(({ id, duration }) => [id, duration]));
  for (const { id, duration, suggested } of before?.facecams ?? []) {
    if ((after.get(id) ?? duration) < duration - SAME_LENGTH) reportFacecam({ action: 'cut', suggested });
  }
}

export function duplicate({ now, edit, notify }: Editor) {
  const { selection } = now();
  const duplicated = edit((project) => duplicateSelection(project, selection, newId));
  if (duplicated) notify(words()(commandMessages.selectionDuplicated));
}

/** What Delete takes away. A look without facecams only hides them: they are in the clip's other files. */
export const removable = ({ project, selection }: Pick<EditorState, 'project' | 'selection'>): readonly string[] =>
  project?.template?.facecam === 'without' ? selection.filter((id) => laneOf(project, id) !== 'facecams') : selection;

/** Deletes what is selected; the main track closes up only while the magnet is on. */
export function deleteSelection({ now, edit, select, notify }: Editor) {
  const selection = removable(now());
  if (selection.length === 0) return;
  const facecams = now().project?.facecams.filter(({ id }) => selection.includes(id)) ?? [];
  const deleted = edit((project) => {
    const places = selection.map(selectedTransition).filter((place) => place !== undefined);
    return deleteClips(places.reduce(removeTransition, project), selection);
  });
  select(null);
  if (!deleted) return;
  for (const { suggested } of facecams) reportFacecam({ action: 'deleted', suggested });
  notify(words()(commandMessages.selectionDeleted));
}

/** Cuts off one side of the selected item, or of the clip under the playhead. */
export const trimAtPlayhead = (side: Edge) => (editor: Editor) => {
  const { project, selection, time } = editor.now();
  if (!project) return false;
  const selected = findItem(project, selection.at(-1) ?? '');
  const isInside = selected && selected.item.start < time && time < clipEnd(selected.item);
  const item = isInside ? selected.item : clipAt(project, time);
  if (!item) return false;

  editor.stop();
  if (!editor.edit((present) => trimToPlayhead(present, item.id, side, time))) return true;
  // What is left may have moved up to where the item began.
  const left = findItem(editor.now().project ?? project, item.id);
  if (side === 'start' && left) editor.set({ time: left.item.start });
  editor.notify(words()(side === 'start' ? commandMessages.trimmedBefore : commandMessages.trimmedAfter));
  return true;
};

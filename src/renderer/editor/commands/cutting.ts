import { deleteClips } from '../../../shared/edits/delete-clips.ts';
import { duplicateSelection } from '../../../shared/edits/duplicate.ts';
import { splitAllAt, splitAt } from '../../../shared/edits/split.ts';
import { removeTransition, selectedTransition } from '../../../shared/edits/transition-edits.ts';
import type { Edge } from '../../../shared/edits/trim.ts';
import { trimToPlayhead } from '../../../shared/edits/trim-to-playhead.ts';
import type { Project } from '../../../shared/project/document.ts';
import { clipAt, findItem, laneOf } from '../../../shared/project/queries.ts';
import { clipEnd } from '../../../shared/project/time.ts';
import { newId } from '../../frame/new-id.ts';
import type { Editor } from '../controller/editor.ts';
import { words } from '../controller/notes.ts';
import { commandMessages } from './command-messages.ts';

/** Splits the selected items at the playhead, or the footage there when none but clips are selected. */
export function split({ now, edit, notify }: Editor) {
  const { project, selection, time } = now();
  if (!project) return;
  const own = selection.filter((id) => ![undefined, 'video'].includes(laneOf(project, id)));
  const splitOwn = (present: Project) => own.reduce((next, id) => splitAt(next, time, newId, id), present);
  edit((present) => (own.length > 0 ? splitOwn(present) : splitAt(present, time, newId)), 'even if same');
  notify(words()(own.length > 0 ? commandMessages.selectionSplit : commandMessages.clipSplit));
}

export function splitAll({ now, edit, notify }: Editor) {
  const { time } = now();
  edit((project) => splitAllAt(project, time, newId), 'even if same');
  notify(words()(commandMessages.allTracksSplit));
}

export function duplicate({ now, edit, notify }: Editor) {
  const { selection } = now();
  const duplicated = edit((project) => duplicateSelection(project, selection, newId));
  if (duplicated) notify(words()(commandMessages.selectionDuplicated));
}

/** Deletes what is selected; the main track closes up only while the magnet is on. */
export function deleteSelection({ now, edit, select, notify }: Editor) {
  const { selection } = now();
  if (selection.length === 0) return;
  const deleted = edit((project) => {
    const places = selection.map(selectedTransition).filter((place) => place !== undefined);
    return deleteClips(places.reduce(removeTransition, project), selection);
  });
  select(null);
  if (deleted) notify(words()(commandMessages.selectionDeleted));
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
  // What is left begins where the item did.
  if (side === 'start' && !(isInside && selected.lane === 'facecams')) editor.set({ time: item.start });
  editor.notify(words()(side === 'start' ? commandMessages.trimmedBefore : commandMessages.trimmedAfter));
  return true;
};

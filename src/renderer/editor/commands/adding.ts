import * as edits from '../../../shared/edits/add-items.ts';
import { newId } from '../../frame/new-id.ts';
import type { Editor } from '../controller/editor.ts';
import { words } from '../controller/notes.ts';
import { commandMessages } from './command-messages.ts';

/** Adds a title at the playhead, for the selected clip or the one there. */
export function addText({ now, edit, select, notify }: Editor) {
  const { time, selection } = now();
  const id = newId();
  edit((project) => edits.addText(project, time, () => id, words(), selection.at(-1)));
  select(id);
  notify(words()(commandMessages.textAdded));
}

export function addShape({ now, edit, select, notify }: Editor) {
  const { time } = now();
  const id = newId();
  edit((project) => edits.addShape(project, time, () => id));
  select(id);
  notify(words()(commandMessages.shapeAdded));
}

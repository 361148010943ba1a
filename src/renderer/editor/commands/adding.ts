import * as edits from '../../../shared/edits/add-items.ts';
import { findItem } from '../../../shared/project/queries.ts';
import { clipEnd, EPS } from '../../../shared/project/time.ts';
import { newId } from '../../frame/new-id.ts';
import type { Editor } from '../controller/editor.ts';
import { words } from '../controller/notes.ts';
import { commandMessages } from './command-messages.ts';
import { stepFrames } from './playing.ts';

/** Adds a title at the playhead, for the selected clip or the one there. */
export function addText(editor: Editor) {
  const { now, edit, notify } = editor;
  const { time, selection } = now();
  const id = newId();
  edit((project) => edits.addText(project, time, () => id, words(), selection.at(-1)));
  showAdded(editor, id);
  notify(words()(commandMessages.textAdded));
}

export function addShape(editor: Editor) {
  const { now, edit, notify } = editor;
  const { time } = now();
  const id = newId();
  edit((project) => edits.addShape(project, time, () => id));
  showAdded(editor, id);
  notify(words()(commandMessages.shapeAdded));
}

/** What ends at the playhead, as it does where the video has ended, shows one frame before. */
function showAdded(editor: Editor, id: string) {
  const { project, time } = editor.now();
  const added = project && findItem(project, id)?.item;
  if (added && Math.abs(clipEnd(added) - time) <= EPS) stepFrames(-1)(editor);
  editor.select(id);
}

import type { ClipRecord } from '../../../shared/clips/clips-document.ts';
import type { Project } from '../../../shared/project/document.ts';
import { screenHref } from '../../frame/routes/routes.ts';
import { goWhenReady } from '../../frame/routes/shown-hash.ts';
import { clipNotOpenedToast, unreadableVideoToast } from '../../widgets/clip-toasts.ts';
import type { Editor } from '../controller/editor.ts';
import { leaveField } from '../controller/leave-field.ts';
import { words } from '../controller/notes.ts';

let isGoing = false;

/** Saves the open clip and goes on with another. While saving fails it stays: the next clip would take its place. */
export async function goToClip(editor: Editor, { id }: ClipRecord) {
  // A second press would save this clip again, in the place of the one that the first has opened.
  if (isGoing) return;
  isGoing = true;
  const open = goWhenReady();
  leaveField();
  try {
    const project = await saveAndOpen(editor, id);
    if (project === 'unreadable') editor.set({ toast: unreadableVideoToast(words()) });
    else if (project) {
      const { hash } = location;
      open(screenHref('editor', { clip: id }));
      // An Editor that stays must go on saving.
      if (location.hash !== hash) editor.set({ hasEnded: true });
    }
  } catch (error) {
    editor.set({ toast: clipNotOpenedToast(words(), error) });
  } finally {
    isGoing = false;
  }
}

/** What is changed meanwhile is saved too, which makes this clip the open one again: then the other is opened anew. */
async function saveAndOpen(editor: Editor, id: string): Promise<Project | 'unreadable' | null> {
  const saved = editor.now().base;
  if (!(await editor.saveLatest())) return null;
  const project = await strovia.openClip(id);
  return editor.now().base === saved ? project : saveAndOpen(editor, id);
}

import type { ClipRecord } from '../../../shared/clips/clips-document.ts';
import { screenHref } from '../../frame/routes/routes.ts';
import { goWhenReady } from '../../frame/routes/shown-hash.ts';
import { clipNotOpenedToast, unreadableVideoToast } from '../../widgets/clip-toasts.ts';
import type { Editor } from '../controller/editor.ts';
import { words } from '../controller/notes.ts';

/** Saves the open clip and goes on with another. While saving fails it stays: the next clip would take its place. */
export async function goToClip({ saveLatest, set }: Editor, { id }: ClipRecord) {
  const open = goWhenReady();
  if (!(await saveLatest())) return;
  try {
    const project = await strovia.openClip(id);
    if (project === 'unreadable') set({ toast: unreadableVideoToast(words()) });
    else if (project) open(screenHref('editor', { clip: id }));
  } catch (error) {
    set({ toast: clipNotOpenedToast(words(), error) });
  }
}

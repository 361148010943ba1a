import type { ClipRecord } from '../../../shared/clips/clips-document.ts';
import type { Project } from '../../../shared/project/document.ts';
import { screenHref } from '../../frame/routes/routes.ts';
import { goWhenReady } from '../../frame/routes/shown-hash.ts';
import { tellAnywhere } from '../../frame/toast-anywhere.tsx';
import { clipNotOpenedToast, unreadableVideoToast } from '../../widgets/clip-toasts.ts';
import type { ToastNote } from '../../widgets/toast.tsx';
import type { Editor } from '../controller/editor.ts';
import { leaveField } from '../controller/leave-field.ts';
import { words } from '../controller/notes.ts';
import { fileMessages } from './file-messages.ts';

let isGoing = false;

/**
 * Saves the open clip and goes on with the first of others whose video is there. While saving fails it stays: the next
 * clip would take its place.
 */
export async function goToClip(editor: Editor, clips: readonly ClipRecord[]) {
  // A second press would save this clip again, in the place of the one that the first has opened.
  if (isGoing) return;
  isGoing = true;
  const open = goWhenReady();
  leaveField();
  try {
    const unreadable: ClipRecord[] = [];
    for (const clip of clips) {
      const project = await saveAndOpen(editor, clip.id);
      if (project === 'unreadable') {
        unreadable.push(clip);
        continue;
      }
      if (!project) return;
      const { hash } = location;
      open(screenHref('editor', { clip: clip.id }));
      // An Editor that stays must go on saving.
      if (location.hash !== hash) editor.set({ hasEnded: true });
      if (unreadable.length > 0) tellAnywhere(skippedToast(unreadable));
      return;
    }
    editor.set({ toast: unreadableVideoToast(words()) });
  } catch (error) {
    editor.set({ toast: clipNotOpenedToast(words(), error) });
  } finally {
    isGoing = false;
  }
}

function skippedToast(clips: readonly ClipRecord[]): ToastNote {
  const names = clips.map(({ note, streamerName }) => note ?? streamerName).join(', ');
  return { key: Date.now(), text: words()(fileMessages.clipsSkipped, { names }), failed: true };
}

/** What is changed meanwhile is saved too, which makes this clip the open one again: then the other is opened anew. */
async function saveAndOpen(editor: Editor, id: string): Promise<Project | 'unreadable' | null> {
  const saved = editor.now().base;
  if (!(await editor.saveLatest())) return null;
  const project = await strovia.openClip(id);
  return editor.now().base === saved ? project : saveAndOpen(editor, id);
}

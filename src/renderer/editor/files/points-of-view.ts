import { sameMoment } from '../../../shared/clips/clip-order.ts';
import { addPovLayer } from '../../../shared/edits/pov-layer.ts';
import { addMedia } from '../../../shared/project/add-media.ts';
import type { Media } from '../../../shared/project/media.ts';
import { newId } from '../../frame/new-id.ts';
import { currentClips } from '../../stores/clips-mirror.ts';
import type { Editor } from '../controller/editor.ts';
import { words } from '../controller/notes.ts';
import { fileMessages } from './file-messages.ts';

/** Gives another view of the open clip's moment to whoever works with its file, which is read first where it is new. */
async function usePointOfView(editor: Editor, clipId: string, use: (media: Media, name: string) => void) {
  const { project } = editor.now();
  const clips = currentClips();
  const clip = project && clips && sameMoment(clips, project.id).find(({ id }) => id === clipId);
  if (!clip) return;
  const unreadable = words()(fileMessages.povUnreadable, { name: clip.streamerName });
  try {
    const media = project.media.find(({ path }) => path === clip.path) ?? (await strovia.importClip(clipId));
    // A drag that is under way is let go first, or its end would undo what is done now.
    await editor.whenReleased();
    if (editor.now().project?.id !== project.id) return;
    if (media) use(media, clip.streamerName || media.name);
    else editor.notifyFailed(unreadable);
  } catch (error) {
    editor.notifyFailed(unreadable, error);
  }
}

/** Lays another view of the moment over the clip at this time, in step with it. */
export const addPointOfView = (editor: Editor, clipId: string, time: number) =>
  usePointOfView(editor, clipId, (media, name) => {
    const id = newId();
    const isAdded = editor.edit((project) => {
      const known = addMedia(project, [media]);
      const layered = addPovLayer(known, time, media.id, () => id);
      return layered === known ? project : layered;
    });
    if (!isAdded) return;
    editor.select(id);
    editor.notify(words()(fileMessages.povAdded, { name }));
  });

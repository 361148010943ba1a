import type { CaptureFile } from '../../../shared/live/capture.ts';
import type { Translator } from '../../../shared/words/translator.ts';
import { hashFor } from '../../frame/routes/routes.ts';
import { goWhenReady } from '../../frame/routes/shown-hash.ts';
import { clipNotOpenedToast, unreadableVideoToast } from '../../widgets/clip-toasts.ts';
import type { ToastNote } from '../../widgets/toast.tsx';

/** Goes to the Editor with a saved clip, unless the user has gone elsewhere; answers what kept it from opening. */
export async function openInEditor(
  { clipId, path }: Pick<CaptureFile, 'clipId' | 'path'>,
  t: Translator,
  show = goWhenReady(),
): Promise<ToastNote | null> {
  try {
    // A project of the bare file doesn't know the other views of the moment.
    const project = clipId ? await strovia.openClip(clipId) : await strovia.newProject([path]);
    if (project === 'unreadable') return unreadableVideoToast(t);
    if (project) show(hashFor('editor'));
    return null;
  } catch (error) {
    return clipNotOpenedToast(t, error);
  }
}

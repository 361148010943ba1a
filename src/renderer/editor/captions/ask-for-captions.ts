import { captionsEdited } from '../../../shared/edits/caption-track.ts';
import { inEverySnapshot } from '../../../shared/edits/history.ts';
import type { SpokenLanguage } from '../../../shared/project/spoken-languages.ts';
import type { CaptionsRequest } from '../controller/caption-task.ts';
import type { Editor } from '../controller/editor.ts';
import { isBusy, makeCaptions } from './make-captions.ts';

/** Makes captions as last time; where there are some, the user is asked first. */
export function generateCaptions(editor: Editor) {
  if (editor.now().project?.captions.length) editor.set({ replacingCaptions: { isReset: true, request: {} } });
  else void makeCaptions(editor);
}

/** Hears the clip whose captions came with its video. */
export function generateInstead({ set }: Editor) {
  set({ replacingCaptions: { isReset: false, request: { fromVideo: false } } });
}

/** Makes the captions anew in another language; what the user has corrected is not lost without a question. */
export function changeLanguage(editor: Editor, language: SpokenLanguage) {
  const { now, set, edit } = editor;
  const clip = now().base?.present;
  if (!clip) return;
  // Only English ones come with a video.
  const request = { language, fromVideo: language === 'en' };
  if (clip.captions.length === 0) {
    edit((project) => ({ ...project, captionsLanguage: language, captionsSpokenLanguage: null }));
  } else if (captionsEdited(clip)) set({ replacingCaptions: { isReset: false, request } });
  else void makeCaptions(editor, request);
}

/** Makes the captions that a fresh clip or a template wants. Answers how to end that. */
export function followWantedCaptions(editor: Editor): () => void {
  const { now, set, subscribe } = editor;
  return subscribe(() => {
    const { captionsWanted, base } = now();
    if (!captionsWanted) return;
    set({ captionsWanted: null });
    if (isBusy(now()) || !base) return;
    if (base.present.captions.length > 0) return endWish(editor);
    set({ inspectorTab: 'captions' });
    void makeWanted(editor, captionsWanted);
  });
}

async function makeWanted(editor: Editor, request: CaptionsRequest) {
  await makeCaptions(editor, request);
  endWish(editor);
}

/** A fresh clip asks for no more captions by itself. Where the Editor is left before that, its next visit makes them. */
function endWish({ now, set }: Editor) {
  const { base, hasEnded } = now();
  if (!base?.present.captionsOnOpen || hasEnded) return;
  set({ base: inEverySnapshot(base, (project) => ({ ...project, captionsOnOpen: false })) });
}

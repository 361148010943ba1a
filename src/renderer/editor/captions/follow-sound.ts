import { inEverySnapshot } from '../../../shared/edits/history.ts';
import { soundWithoutCaptions } from '../../../shared/edits/sound-to-hear.ts';
import type { Editor } from '../controller/editor.ts';
import { whenAtRest } from '../controller/when-at-rest.ts';
import { hearRest } from './hear-clip.ts';
import { hearOut } from './hear-out.ts';
import { noSpeech, refusal } from './make-captions.ts';
import { withCaptionsInSteps } from './with-captions.ts';

/** Nothing is heard for an edit that only passes by, such as steps that are undone one after the other. */
const STILL_MS = 1000;

/** What plays in a clip with captions and was never heard is heard, whatever brought it there. Answers how to end that. */
export function followSound(editor: Editor): () => void {
  const { now, subscribe } = editor;
  let seen: unknown;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const unsubscribe = subscribe(() => {
    const { base, design, hearing } = now();
    // What was heard while a template was designed found no clip to join: that is looked at again afterwards.
    const clip = design ? undefined : base?.present;
    if (hearing || clip?.video === seen) return;
    seen = clip?.video;
    clearTimeout(timer);
    if (clip && soundWithoutCaptions(clip)) timer = setTimeout(() => void joinRest(editor), STILL_MS);
  });
  return () => {
    unsubscribe();
    clearTimeout(timer);
  };
}

/** Its captions are no step of the user's, and every step has them that plays it. */
async function joinRest(editor: Editor) {
  const { now, set } = editor;
  const { base, design, hearing: other } = now();
  const asked = base && !design && !other && hearRest(base.present);
  if (!asked) return;
  const { hearing, answer } = await hearOut(editor, asked, soundWithoutCaptions);
  await whenAtRest(editor);
  const { base: last, hasEnded, hearing: latest } = now();
  if (hasEnded || !last || latest !== hearing) return;
  const ended = { hearing: null, captionsProgress: null, captionsError: null };
  if (!answer.ok) return set({ ...ended, captionsError: answer.reason === 'no-audio' ? null : refusal(answer) });
  const joined = inEverySnapshot(last, withCaptionsInSteps(hearing, answer));
  set({ ...ended, base: joined, captionsError: joined.present.captions.length > 0 ? null : noSpeech() });
}

import { type CaptionsAnswer, isFromVideo, type NoCaptions } from '../../../shared/captions/captions-answer.ts';
import { captionsFromWords } from '../../../shared/edits/caption-track.ts';
import { explainFailure, failureReason } from '../../../shared/words/failure.ts';
import type { Message } from '../../../shared/words/message.ts';
import { newId } from '../../frame/new-id.ts';
import type { CaptionsError, CaptionsRequest } from '../controller/caption-task.ts';
import type { Editor } from '../controller/editor.ts';
import { words } from '../controller/notes.ts';
import { expectAutomaticStep } from '../controller/opening.ts';
import { makeCaptionsMessages } from './make-captions-messages.ts';
import { watchClip } from './same-clip.ts';

/** Turns what is said in the clip into captions, as one step, unless the clip changes meanwhile. */
export async function makeCaptions(editor: Editor, request: CaptionsRequest = {}) {
  const { now, set, edit } = editor;
  const clip = now().base?.present;
  if (!clip || now().captionsBusy) return;
  const { fromVideo = !clip.captionsModel || isFromVideo(clip.captionsModel) } = request;
  const captionsLanguage = request.language ?? clip.captionsLanguage;
  const label = words()(makeCaptionsMessages.captionsStarting);
  set({
    newCaptionId: null,
    captionFocus: null,
    captionsBusy: true,
    captionsError: null,
    captionsProgress: clip.captions.length === 0 ? { stage: 'audio', percent: 1, label } : null,
  });
  const watch = watchClip(editor, clip);
  const endProgress = strovia.onCaptionProgress((captionsProgress) => set({ captionsProgress }));
  const answer = await strovia.autoCaptions({ ...clip, captionsLanguage }, { fromVideo }).catch(failed);
  endProgress();
  watch.end();
  if (!now().hasEnded) set({ captionsError: take(answer), captionsBusy: false, captionsProgress: null });

  /** Answers why there are no new captions, if so. */
  function take(heard: CaptionsAnswer): CaptionsError | null {
    const { base } = now();
    if (!base || !watch.isSame()) return note(makeCaptionsMessages.captionsChanged);
    if (!heard.ok) return refusal(heard);
    if (heard.words.length === 0) return note(makeCaptionsMessages.noSpeech);
    if (request.isAutomatic) expectAutomaticStep(base);
    const isTaken = edit((project) =>
      captionsFromWords({ ...project, captionsLanguage }, heard.words, heard.model, newId, heard.language),
    );
    return isTaken ? null : note(makeCaptionsMessages.captionsChanged);
  }
}

const failed = (error: unknown): NoCaptions => ({ ok: false, reason: 'failed', failure: failureReason(error) });

const note = (text: Message): CaptionsError => ({ text: words()(text), failed: false });

function refusal({ reason, failure }: NoCaptions): CaptionsError {
  if (reason === 'no-audio') return note(makeCaptionsMessages.noSound);
  const { modelDownloadFailed, transcribeFailed } = makeCaptionsMessages;
  const t = words();
  return {
    text: explainFailure(t, t(reason === 'model' ? modelDownloadFailed : transcribeFailed), failure),
    failed: true,
  };
}

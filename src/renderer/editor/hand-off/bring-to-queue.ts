import type { UnqueuedRender } from '../../../bridge/channels/render.ts';
import { textFamily } from '../../../shared/looks/caption-face.ts';
import { failureReason, failureSentence } from '../../../shared/words/failure.ts';
import { failAlert, followJobs, removeAlert, showRenderAlert } from '../../frame/alert-store.ts';
import { queueMessages } from '../../queue/queue-messages.ts';
import { TooLargeToDraw } from '../../text/drawing/pen.ts';
import { drawnImages } from '../../text/drawn-images.ts';
import { BrokenFontError } from '../../text/fonts/load-font.ts';
import type { Editor } from '../controller/editor.ts';
import { words } from '../controller/notes.ts';
import { finishClip } from './finish-clip.ts';
import { handOffMessages } from './hand-off-messages.ts';
import { queueVersions } from './queue-versions.ts';

/** Files come in the order in which their clips were ready, however long each takes to draw. */
let lastQueued: Promise<unknown> = Promise.resolve();

interface Steps {
  /** Once the clip is only waited for, or queued. */
  goOn(): void;
  /** None of its files will come. */
  giveUp(): void;
}

/** Finishes and draws the Editor's clip, as it is at this moment, and queues it. */
export async function bringToQueue(
  editor: Editor,
  { id, targets }: Pick<UnqueuedRender, 'id' | 'targets'>,
  steps?: Steps,
) {
  const { base, templates, groups } = editor.now();
  if (!base) return;
  const clip = base.present;
  const alert = showRenderAlert(clip);
  const finishing = finishClip(editor, clip, alert);
  if (finishing) steps?.goOn();
  let isQueued = false;
  const addToQueue: typeof strovia.addToQueue = async (...job) => {
    const jobId = await strovia.addToQueue(...job);
    isQueued = true;
    return jobId;
  };
  try {
    const file = finishing ? await finishing : clip;
    if (!file) return steps?.giveUp();
    const services = { addToQueue, drawnImages };
    const jobs = lastQueued.then(() => queueVersions(file, targets, groups, templates, services));
    lastQueued = jobs.catch(() => {});
    followJobs(alert, await jobs);
  } catch (error) {
    editor.set({ givingWay: null });
    console.error("[render] it couldn't be queued:", error);
    if (!isQueued) steps?.giveUp();
    explain(error, editor, alert, clip.name);
    return;
  } finally {
    strovia.forgetUnqueued(id).catch(() => {});
  }
  if (!finishing) steps?.goOn();
}

/** In the Editor, or on the render's own card for a user who has left the Editor meanwhile. */
function explain(error: unknown, editor: Editor, alert: string, clipName: string) {
  const t = words();
  const problem = problemWithWords(error);
  if (editor.now().hasEnded) {
    const sentence = failureSentence(failureReason(error));
    failAlert(alert, problem || (sentence ? t(sentence) : clipName));
    return;
  }
  removeAlert(alert);
  if (problem) editor.notifyFailed(problem);
  else editor.notifyFailed(t(queueMessages.renderFailed), error);
}

/** What the user can change about a text or caption that can't be drawn. */
function problemWithWords(error: unknown): string | undefined {
  const t = words();
  if (error instanceof BrokenFontError) return t(handOffMessages.fontBrokenRender, { name: textFamily(error.family) });
  return error instanceof TooLargeToDraw ? t(handOffMessages.textTooLongRender) : undefined;
}

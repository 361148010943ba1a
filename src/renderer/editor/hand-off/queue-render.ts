import type { RenderName } from '../../../bridge/channels/render.ts';
import { countRender } from '../../../shared/accounts/group-files.ts';
import { nextClip } from '../../../shared/clips/clip-order.ts';
import { textFamily } from '../../../shared/looks/caption-face.ts';
import { failureReason, failureSentence } from '../../../shared/words/failure.ts';
import { failAlert, followJobs, removeAlert, showRenderAlert } from '../../queue/alerts/alert-store.ts';
import { queueMessages } from '../../queue/queue-messages.ts';
import { currentAccounts, editAccounts } from '../../stores/accounts-mirror.ts';
import { currentClips } from '../../stores/clips-mirror.ts';
import { currentQueue } from '../../stores/queue-mirror.ts';
import { settingsNow } from '../../stores/settings-store.ts';
import { TooLargeToDraw } from '../../text/drawing/pen.ts';
import { drawnImages } from '../../text/drawn-images.ts';
import { BrokenFontError } from '../../text/fonts/load-font.ts';
import type { Editor } from '../controller/editor.ts';
import { words } from '../controller/notes.ts';
import { goToClip } from '../files/go-to-clip.ts';
import { handOffMessages } from './hand-off-messages.ts';
import { queueVersions } from './queue-versions.ts';
import { cutNames } from './render-targets.ts';

/** Hands the clip, as it is at this moment, to the render queue. The Editor stays usable meanwhile. */
export async function queueRender(editor: Editor, targets: readonly RenderName[]) {
  const { base, templates } = editor.now();
  editor.set({ choosingRender: false });
  if (!base) return;
  const clip = base.present;
  const clips = currentClips();
  const screen = location.hash;
  const next = clips && nextClip(clips, currentQueue(), clip.id);
  const alert = showRenderAlert(clip);
  try {
    const services = { addToQueue: strovia.addToQueue, drawnImages };
    followJobs(alert, await queueVersions(clip, cutNames(targets), currentAccounts(), templates, services));
  } catch (error) {
    console.error("[render] it couldn't be queued:", error);
    explain(error, editor, alert, clip.name);
    return;
  }
  // Whoever has gone elsewhere meanwhile is left there.
  if (next && settingsNow()?.nextClipAfterRender && location.hash === screen) void goToClip(editor, next);
  countFiles(targets.flatMap(({ groupId }) => groupId ?? []));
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

/** Groups that number their files go on to the next number. */
function countFiles(groupIds: readonly string[]) {
  const accounts = currentAccounts();
  if (!accounts) return;
  const counted = countRender(accounts, groupIds);
  if (counted.groups.some((group, index) => group !== accounts.groups[index])) editAccounts(() => counted);
}

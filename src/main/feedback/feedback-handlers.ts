/*
 * Answers the page's two feedback requests: picking pictures and sending a report. What the page
 * sends is checked against the schema before anything is gathered or posted, and a failed send is
 * counted with its reason.
 */
import type { feedbackRequests } from '../../bridge/channels/feedback.ts';
import type { AppWindow } from '../../platform/app-window.ts';
import type { Shell } from '../../platform/shell.ts';
import type { Handlers } from '../core/handlers.ts';
import { translate } from '../core/translate.ts';
import { chooseFiles } from '../media/choose-files.ts';
import { kindFilter } from '../media/kind-filter.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { readPicture } from '../tools/read-picture.ts';
import { feedbackMessages } from './feedback-messages.ts';
import { FeedbackRequestSchema } from './feedback-request.ts';
import { postFeedback } from './send-feedback.ts';

/** The page makes pictures smaller, but it has to hold them first. */
const MAX_PICKED_PICTURE_BYTES = 50 * 1024 * 1024;

export const feedbackHandlers = (shell: Shell): Handlers<keyof typeof feedbackRequests> => ({
  pickFeedbackPictures,
  sendFeedback: async (input, window) => {
    const { data } = FeedbackRequestSchema.safeParse(input);
    // Returns before the usage event below, so invalid input gives 'failed' without being counted
    // or reaching the service.
    if (!data) return { ok: false, reason: 'failed' };
    const sent = await postFeedback(data, window, shell);
    if (!sent.ok) trackUsage('feedback_send_failed', { reason: sent.reason });
    return sent;
  },
});

async function pickFeedbackPictures(room: number, window: AppWindow): Promise<Uint8Array[]> {
  const paths = await chooseFiles(window, 'feedback-pictures', {
    pick: 'files',
    title: translate(feedbackMessages.addPictures),
    filters: [kindFilter('image')],
  });
  const pictures: Uint8Array[] = [];
  for (const path of paths) {
    // Checked before reading, so no file is loaded in vain. Only accepted pictures count: with
    // room for 2, an unreadable first file still leaves both places.
    if (pictures.length >= room) break;
    const picture = await readPicture(path, MAX_PICKED_PICTURE_BYTES);
    if (picture) pictures.push(picture);
  }
  return pictures;
}

/*
 * Answers the pages' requests for captions and for speech models. Each caption request puts an
 * abort controller into a shared map under its name, and the signal goes along to the queue.
 * Leaving looks up that controller while the request still waits. Progress goes back to the asking
 * window with the name added, so that a page can tell its requests apart.
 */
import { randomUUID } from 'node:crypto';
import type { captionRequests } from '../../bridge/channels/captions.ts';
import type { CaptionProgress } from '../../shared/captions/caption-progress.ts';
import type { Handlers } from '../core/handlers.ts';
import { pushEventTo } from '../core/push-event.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { loadHearingSpeed } from './models/hearing-speed.ts';
import { abortModelDownload, downloadModel, speechModelStates } from './models/speech-models.ts';
import { foregroundCaptions } from './queue/request-captions.ts';

/** Captions that pages wait for, by the names that they gave them. */
const waits = new Map<string, AbortController>();

export const captionHandlers: Handlers<keyof typeof captionRequests> = {
  autoCaptions: async (project, { fromVideo = true, id = randomUUID() } = {}, window) => {
    const leaving = new AbortController();
    waits.set(id, leaving);
    const onProgress = (progress: CaptionProgress) => pushEventTo(window, 'captionsProgress', { ...progress, id });
    const answer = await foregroundCaptions(project, { onProgress, left: leaving.signal }, fromVideo);
    waits.delete(id);
    // A request that its page has left is not counted as a failure.
    if (!answer.ok && !leaving.signal.aborted) {
      trackUsage('captions_failed', { reason: answer.reason, failure: answer.failure ?? null });
    }
    return answer;
  },
  leaveCaptions: (id) => waits.get(id)?.abort(),
  modelsStatus: async () => {
    await loadHearingSpeed();
    return speechModelStates();
  },
  // Answers at once instead of holding the request open until the download ends.
  downloadModel: (model) => void downloadModel(model),
  cancelModelDownload: abortModelDownload,
};

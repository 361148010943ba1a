import type { captionRequests } from '../../bridge/channels/captions.ts';
import type { AppWindow } from '../../platform/app-window.ts';
import type { Handlers } from '../core/handlers.ts';
import { pushEventTo } from '../core/push-event.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { loadHearingSpeed } from './models/hearing-speed.ts';
import { abortModelDownload, downloadModel, speechModelStates } from './models/speech-models.ts';
import type { ProgressListener } from './queue/hear-project.ts';
import { foregroundCaptions } from './queue/request-captions.ts';

/** Of the captions that each page asked for last: earlier ones may still be heard for a clip that it has left. */
const followed = new WeakMap<AppWindow, ProgressListener>();

export const captionHandlers: Handlers<keyof typeof captionRequests> = {
  autoCaptions: async (project, options, window) => {
    const report: ProgressListener = (progress) => {
      if (followed.get(window) === report) pushEventTo(window, 'captionsProgress', progress);
    };
    followed.set(window, report);
    const answer = await foregroundCaptions(project, report, options?.fromVideo !== false);
    if (!answer.ok) trackUsage('captions_failed', { reason: answer.reason, failure: answer.failure ?? null });
    return answer;
  },
  modelsStatus: async () => {
    await loadHearingSpeed();
    return speechModelStates();
  },
  downloadModel: (model) => void downloadModel(model),
  cancelModelDownload: abortModelDownload,
};

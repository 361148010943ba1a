import type { renderRequests } from '../../bridge/channels/render.ts';
import type { Project } from '../../shared/project/document.ts';
import { validateProject } from '../../shared/project/parse.ts';
import { failureReason } from '../../shared/words/failure.ts';
import type { Handlers } from '../core/handlers.ts';
import { footageProps } from '../projects/footage-props.ts';
import { errorFields, type TrackUsage } from '../reports/usage-props.ts';
import { currentEncoderStatus } from './encoders.ts';
import { measureLoudness } from './loudness.ts';
import { queuePositionProps } from './render-props.ts';
import type { RenderQueue } from './render-queue.ts';
import { renderStill, stopRenderStills } from './stills.ts';
import { unqueuedRenderHandlers } from './unqueued-renders.ts';

interface HandlerServices {
  trackUsage: TrackUsage;
  /** Offers the captions of a queued project as a sample; whoever does it decides whether it is sent. */
  sendCaptionSample: (project: Project) => Promise<void>;
}

export const renderHandlers = (
  queue: RenderQueue,
  { trackUsage, sendCaptionSample }: HandlerServices,
): Handlers<keyof typeof renderRequests> => ({
  getQueue: queue.get,
  addToQueue: async (project, groupIds, pictures, names) => {
    sendCaptionSample(project).catch((error) => console.warn('[training] caption sample not sent:', error));
    const position = queuePositionProps(await queue.get(), project.id);
    try {
      const job = await queue.add(project, groupIds, pictures, names ?? []);
      trackUsage('render_queued', {
        clipSeconds: job.duration,
        destinations: job.destinations.length,
        captions: project.captions.length > 0,
        ...footageProps(project.media),
        ...position,
      });
      return job.id;
    } catch (error) {
      trackUsage('render_queue_failed', { reason: failureReason(error) });
      throw error;
    }
  },
  ...unqueuedRenderHandlers,
  cancelRender: queue.cancel,
  moveRender: queue.move,
  retryRender: queue.retry,
  pauseQueue: queue.pause,
  renderStill,
  stopRenderStills,
  encoderStatus: currentEncoderStatus,
  measureLoudness: async (project) => {
    try {
      return { status: 'measured', level: await measureLoudness(validateProject(project)) };
    } catch (error) {
      console.warn("[loudness] couldn't measure the preview's sound:", error);
      const reason = failureReason(error);
      trackUsage('loudness_failed', { reason, ...errorFields(error) });
      return { status: 'failed', reason };
    }
  },
});

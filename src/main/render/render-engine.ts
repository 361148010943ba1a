import { markClipsRendered } from '../clips/clips-store.ts';
import { holdAwake } from '../core/stay-awake.ts';
import { countClipToday } from '../presence/presence.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { isSignedIn } from '../sign-in/session.ts';
import { onSignInChange } from '../sign-in/sign-in-status.ts';
import { sendCaptionSample } from '../training/caption-samples.ts';
import { measureEncoders, stopMeasuringEncoders } from './encoders.ts';
import { renderHandlers } from './render-handlers.ts';
import { createRenderQueue } from './render-queue.ts';
import { unqueuedClips } from './unqueued-renders.ts';

/** The render queue and its neighbours, as the application runs them. */

export const renderQueue = createRenderQueue({
  isSignedIn,
  onSignInChange,
  holdAwake: () => holdAwake('render'),
  trackUsage,
  onRendered: (projectId) => {
    countClipToday();
    markClipsRendered(projectId).catch((error) => console.warn("[clip-list] couldn't mark a render:", error));
  },
});

/** What renders still have to read; a failed one can be started again. */
export async function filesOfRenders(): Promise<string[]> {
  const { jobs } = await renderQueue.get();
  const queued = jobs.filter(({ status }) => status !== 'done').map(({ project }) => project);
  return [...queued, ...(await unqueuedClips())].flatMap(({ media }) => media.map(({ path }) => path));
}

export const renderAnswers = renderHandlers(renderQueue, { trackUsage, sendCaptionSample });

export async function startMeasuringEncoders() {
  await measureEncoders().catch((error) => {
    if (error.name !== 'AbortError') console.error('[encoders] measuring failed', error);
  });
}

/** Ends the work of FFmpeg; settles once it has cleaned up behind itself. */
export function stopRendersForQuit(): Promise<void> | undefined {
  stopMeasuringEncoders();
  return renderQueue.stopForQuit();
}

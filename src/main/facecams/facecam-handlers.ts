import type { facecamRequests } from '../../bridge/channels/facecams.ts';
import type { FoundPlace } from '../../shared/facecams/answer.ts';
import { failureReason } from '../../shared/words/failure.ts';
import type { Handlers } from '../core/handlers.ts';
import { loadOpenProject } from '../projects/project-store.ts';
import { unqueuedClips } from '../render/unqueued-renders.ts';
import { facecamResultProps } from '../reports/facecam-result.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { errorFields } from '../reports/usage-props.ts';
import { askFacecamProcess, facecamProcessReady } from './analysis-process.ts';
import { facecamsForEditor } from './facecams-for-editor.ts';
import { facecamLending } from './lending.ts';
import { rememberFacecams } from './streamers/remember-facecams.ts';

export const facecamHandlers: Handlers<keyof typeof facecamRequests> = {
  detectFacecams: async (mediaId) => {
    const { streamerId, media } = await openVideo(mediaId);
    if (!media) return { status: 'failed', reason: null };
    try {
      const result = await facecamsForEditor(media, streamerId);
      trackUsage('facecam_checked', { ...facecamResultProps(result), lent: facecamLending.lentShown(media.path) });
      return { status: 'checked', result };
    } catch (error) {
      console.error("[facecam] couldn't check the video:", error);
      const reason = failureReason(error);
      trackUsage('facecam_checked', { ...facecamResultProps(null), reason, ...errorFields(error) });
      return { status: 'failed', reason };
    }
  },
  placeFacecam: async (mediaId, times) => {
    const { media } = await openVideo(mediaId);
    return media && times.length > 0 ? placeCamInVideo(media.path, times) : null;
  },
  rememberFacecams: async (chosen) => {
    const { media } = await loadOpenProject();
    if (media.some(({ path }) => path === chosen.mediaPath)) await rememberFacecams(chosen);
  },
};

/** Of the open project, or of a render that waits for its facecams. */
async function openVideo(mediaId: string) {
  for (const { streamerId, media } of [await loadOpenProject(), ...(await unqueuedClips())]) {
    const video = media.find(({ id, kind }) => id === mediaId && kind === 'video');
    if (video) return { streamerId, media: video };
  }
  return { streamerId: null, media: undefined };
}

/** Where a cam belongs that is added by hand; null when that can't be told. */
async function placeCamInVideo(video: string, times: readonly number[]): Promise<FoundPlace | null> {
  if (!(await facecamProcessReady())) return null;
  const answer = await askFacecamProcess('place', { video, times });
  return answer.ok ? answer.place : null;
}

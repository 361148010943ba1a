import { findStreamer } from '../../../shared/accounts/streamers.ts';
import type { CaptureFile, CaptureResult } from '../../../shared/live/capture.ts';
import { failureReason } from '../../../shared/words/failure.ts';
import { accountsNow } from '../../accounts/accounts-store.ts';
import { saveCapturedClips } from '../../clips/save-clips.ts';
import type { Handlers } from '../../core/handlers.ts';
import { liveFacecams } from '../../facecams/live/live-facecams.ts';
import { whenTemplateKeepsFacecam } from '../../facecams/prefetch-facecams.ts';
import { keepRunning } from '../../media/running-captures.ts';
import { prepareClipCaptions } from '../../projects/clip-captions.ts';
import { trackUsage } from '../../reports/track-usage.ts';
import { channelsOf, findStream } from '../streams/open-streams.ts';
import { captureLive } from './capture-live.ts';

export const captureHandlers: Handlers<'capture'> = {
  capture: (ids, seconds, endAt, cuts) => keepRunning(capture(ids, seconds, endAt, cuts)),
};

/** What the Editor will ask for, while nobody waits for it. */
function prepareClip({ sessionId, path, start, seconds }: CaptureFile, streamerId: string | null) {
  void whenTemplateKeepsFacecam(streamerId, () => liveFacecams(sessionId, { path, start, seconds, streamerId }));
  prepareClipCaptions(path, streamerId).catch((error) => console.warn('[prepared-captions]', error));
}

async function capture(...[ids, seconds, endAt, cuts]: Parameters<typeof captureLive>): Promise<CaptureResult> {
  // Asked now: a tile may be closed before its clip is whole.
  const channels = channelsOf(ids).join(',');
  const streamers = new Map(ids.map((id) => [id, findStream(id)?.streamer] as const));
  try {
    const answer = await captureLive(ids, seconds, endAt, cuts);
    if (!answer.ok) {
      const { reason, failure } = answer;
      trackUsage('clip_capture_failed', { reason, channels, ...(failure && { failure }) });
      return answer;
    }
    const owners = answer.files.map(({ sessionId }) => {
      const streamer = streamers.get(sessionId);
      const known = streamer && findStreamer(accountsNow(), streamer);
      return { streamerId: known?.id ?? null, streamerName: streamer?.name ?? '' };
    });
    const clipIds = await saveCapturedClips(
      answer.files.map(({ path, seconds }, index) => ({
        path,
        seconds,
        streamerId: null,
        streamerName: '',
        ...owners[index],
      })),
    ).catch((error) => {
      console.warn('[clip-list]', error);
      return [];
    });
    for (const [index, file] of answer.files.entries()) prepareClip(file, owners[index]?.streamerId ?? null);
    trackUsage('clip_captured', { seconds, streams: Math.max(1, answer.files.length), channels });
    const files = answer.files.map((file, index): CaptureFile => {
      const clipId = clipIds[index];
      return clipId === undefined ? file : { ...file, clipId };
    });
    return { ...answer, files };
  } catch (error) {
    console.warn('[capture]', error);
    const failure = failureReason(error);
    trackUsage('clip_capture_failed', { reason: 'failed', channels, failure });
    return { ok: false, reason: 'failed', failure };
  }
}

import type { VodCaptureResult } from '../../../bridge/channels/vods.ts';
import { streamerByNames } from '../../../shared/accounts/streamers.ts';
import type { VodId } from '../../../shared/links/vod-ids.ts';
import { captureFailed } from '../../../shared/live/capture.ts';
import { accountsNow } from '../../accounts/accounts-store.ts';
import { patchClip } from '../../clips/clips-store.ts';
import { saveCapturedClips } from '../../clips/save-clips.ts';
import { prefetchFacecams, whenTemplateKeepsFacecam } from '../../facecams/prefetch-facecams.ts';
import { prepareClipCaptions } from '../../projects/clip-captions.ts';
import { trackUsage } from '../../reports/track-usage.ts';
import { rememberSaved } from '../moments/remembered-moments.ts';
import { findVod, type OpenVod } from '../open/open-vods.ts';
import { vodTitle } from '../open/vod-info.ts';
import { cutVodClip } from './cut-vod-clip.ts';

/** Saves a stretch of a VOD as a clip of the library. The level is that of the highlight which it was taken from. */
export async function captureVod(
  id: VodId,
  end: number,
  seconds: number,
  level: string | null,
): Promise<VodCaptureResult> {
  const vod = findVod(id);
  const from = { from: level ? 'highlight' : 'mark', level };
  const facts = vod
    ? { site: vod.link.platform, vod_channel: vod.info.uploader, vod_title: vodTitle(vod), ...from }
    : { site: null, vod_channel: null, vod_title: null, ...from };
  const cut = vod ? await cutVodClip(vod, { from: end - seconds, to: end }) : captureFailed;
  if (!vod || !cut.ok) {
    const { reason, failure = null } = cut.ok ? captureFailed : cut;
    trackUsage('vod_clip_capture_failed', { ...facts, reason, failure });
    return cut;
  }
  trackUsage('vod_clip_captured', { ...facts, seconds: cut.seconds });
  const { uploaderId, uploader, channel } = vod.info;
  const streamer = streamerByNames(accountsNow(), vod.link.platform, [uploaderId, uploader, channel]);
  const clip = {
    path: cut.path,
    seconds: cut.seconds,
    streamerId: streamer?.id ?? null,
    streamerName: streamer?.name ?? uploader ?? vodTitle(vod),
  };
  const [clipId] = await saveCapturedClips([clip]).catch((error) => {
    console.warn('[clip-list]', error);
    return [];
  });
  prepareClip(vod, clip, end - seconds);
  if (clipId === undefined) return cut;
  const title = await rememberSaved(vod.key, { from: end - seconds, to: end }, clipId);
  // The clip is there even when its note can't be saved, as on a disk that it has filled.
  if (title) await patchClip(clipId, { note: title }).catch((error) => console.warn('[clip-list]', error));
  return { ...cut, clipId };
}

/** What the Editor will ask for, while nobody waits for it. */
function prepareClip(vod: OpenVod, clip: { path: string; seconds: number; streamerId: string | null }, from: number) {
  const { path, seconds, streamerId } = clip;
  const range = { vod: vod.key, from, to: from + seconds };
  void whenTemplateKeepsFacecam(streamerId, () => prefetchFacecams(path, seconds, streamerId, range));
  prepareClipCaptions(path, streamerId).catch((error) => console.warn('[prepared-captions]', error));
}

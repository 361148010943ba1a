import type { linkRequests } from '../../bridge/channels/links.ts';
import { checkSourceUrl, type SourceLink } from '../../shared/links/source-url.ts';
import { type CaptureFailure, captureFailed } from '../../shared/live/capture.ts';
import { failureReason } from '../../shared/words/failure.ts';
import type { Handlers } from '../core/handlers.ts';
import { translate } from '../core/translate.ts';
import { prefetchFacecams, whenTemplateKeepsFacecam } from '../facecams/prefetch-facecams.ts';
import { rememberSource } from '../media/capture-sources.ts';
import { prepareClipCaptions } from '../projects/clip-captions.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { usageLink } from '../reports/usage-link.ts';
import { cancelLinkDownloads, type DownloadedVideo, downloadVideo } from './download-link.ts';
import { linkMessages } from './link-messages.ts';

export const linkHandlers: Handlers<keyof typeof linkRequests> = {
  downloadLink: (url, title) => downloadLink(url, title || translate(linkMessages.clip)),
  cancelLinkDownload: cancelLinkDownloads,
};

async function downloadLink(url: string, title: string): Promise<({ ok: true } & DownloadedVideo) | CaptureFailure> {
  const check = checkSourceUrl(url);
  // A live stream would never end.
  if (check.status !== 'ok' || check.link.kind === 'live') return captureFailed;
  try {
    const video = await downloadVideo(check.link, title);
    if (!video) return captureFailed;
    prepareVideo(check.link, video);
    return { ok: true, ...video };
  } catch (error) {
    console.warn("[links] a video couldn't be downloaded:", error);
    const failure = failureReason(error);
    trackUsage('link_download_failed', { link: usageLink(url), reason: 'failed', failure });
    return { ok: false, reason: 'failed', failure };
  }
}

/** What the Editor will ask for, while nobody waits for it. */
function prepareVideo({ platform, url }: SourceLink, { path, seconds }: DownloadedVideo) {
  if (platform !== 'web' && url.length <= SOURCE_URL_MAX) rememberSource(path, { platform, url, at: 0 });
  void whenTemplateKeepsFacecam(null, () => prefetchFacecams(path, seconds, null));
  prepareClipCaptions(path, null).catch((error) => console.warn('[prepared-captions]', error));
}

const SOURCE_URL_MAX = 500;

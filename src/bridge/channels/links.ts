import { type CaptureFailure, captureFailed } from '../../shared/live/capture.ts';
import { event, request } from '../channel.ts';
import { orNone, Text } from '../checks.ts';

/** Videos that are fetched as a whole. */
export const linkRequests = {
  downloadLink: request<(url: string, title?: string) => { ok: true; path: string; seconds: number } | CaptureFailure>(
    'links:download',
    [Text, orNone(Text)],
    { otherwise: captureFailed },
  ),
  cancelLinkDownload: request<() => void>('links:cancelDownload', [], { beforeSignIn: true }),
};

export const linkEvents = {
  /** How far the running download or the clip being cut is, from 0 to 100. */
  linksProgress: event<number>()('links:progress', 'onLinkProgress'),
};

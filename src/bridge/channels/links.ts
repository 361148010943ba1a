import { type CaptureFailure, captureFailed } from '../../shared/live/capture.ts';
import { event, request } from '../channel.ts';
import { orNone, Text } from '../checks.ts';

export const linkRequests = {
  resolveLink: request<(url: string) => unknown>('links:resolve', [Text.catch('')]),
  downloadLink: request<(url: string, title?: string) => { ok: true; path: string; seconds: number } | CaptureFailure>(
    'links:download',
    [Text, orNone(Text)],
    { otherwise: captureFailed },
  ),
  cancelLinkDownload: request<() => void>('links:cancelDownload', [], { beforeSignIn: true }),
};

export const linkEvents = {
  linksProgress: event<unknown>()('links:progress', 'onLinkProgress'),
};

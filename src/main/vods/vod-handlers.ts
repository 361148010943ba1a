import type { vodRequests } from '../../bridge/channels/vods.ts';
import type { Handlers } from '../core/handlers.ts';
import { keepRunning } from '../media/running-captures.ts';
import { vodCommentsOf } from './comments/vod-comments.ts';
import { captureVod } from './cutting/capture-vod.ts';
import { usualClipSeconds } from './cutting/clip-speeds.ts';
import { vodDetailsOf } from './details/vod-details.ts';
import { rememberVodMoments, vodMomentsOf } from './moments/remembered-moments.ts';
import { resolvePastedLink } from './open/open-link.ts';
import { findVod } from './open/open-vods.ts';
import { vodInfoOf } from './open/vod-info.ts';

export const vodHandlers: Handlers<keyof typeof vodRequests> = {
  resolveLink: (text) => resolvePastedLink(text),
  vodInfo: (vodId) => vodInfoOf(vodId),
  vodDetails: (vodId) => vodDetailsOf(vodId),
  vodComments: (vodId) => vodCommentsOf(vodId),
  captureVod: (vodId, end, seconds, level = null) => keepRunning(captureVod(vodId, end, seconds, level)),
  vodClipUsual: (vodId, seconds) => {
    const vod = findVod(vodId);
    return vod && usualClipSeconds(vod.link.platform, seconds);
  },
  vodMoments: (key) => vodMomentsOf(key),
  rememberVodMoments: (key, moments) => rememberVodMoments(key, moments),
};

import type { Handlers } from '../core/handlers.ts';
import { keepRunning } from '../media/running-captures.ts';
import { captureVod } from './cutting/capture-vod.ts';
import { usualClipSeconds } from './cutting/clip-speeds.ts';
import { resolvePastedLink } from './open/open-link.ts';
import { findVod } from './open/open-vods.ts';
import { vodInfoOf } from './open/vod-info.ts';

export const vodHandlers = {
  resolveLink: (text) => resolvePastedLink(text),
  vodInfo: (vodId) => vodInfoOf(vodId),
  captureVod: (vodId, end, seconds, level = null) => keepRunning(captureVod(vodId, end, seconds, level)),
  vodClipUsual: (vodId, seconds) => {
    const vod = findVod(vodId);
    return vod && usualClipSeconds(vod.link.platform, seconds);
  },
} satisfies Partial<Handlers>;

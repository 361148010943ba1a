import type { Handlers } from '../core/handlers.ts';
import { resolvePastedLink } from './open/open-link.ts';
import { vodInfoOf } from './open/vod-info.ts';

export const vodHandlers = {
  resolveLink: (text) => resolvePastedLink(text),
  vodInfo: (vodId) => vodInfoOf(vodId),
} satisfies Partial<Handlers>;

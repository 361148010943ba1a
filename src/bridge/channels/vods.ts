import { z } from 'zod';
import { HIGHLIGHT_LEVELS, type HighlightLevel } from '../../shared/highlights/highlight.ts';
import type { ResolvedLink } from '../../shared/links/resolved-link.ts';
import { VodIdSchema as Vod, type VodId, type VodKey, VodKeySchema } from '../../shared/links/vod-ids.ts';
import { type CaptureFailure, captureFailed } from '../../shared/live/capture.ts';
import { VOD_CLIP_MAX_SECONDS } from '../../shared/vods/clip-length.ts';
import type { CommentMention } from '../../shared/vods/comment-mentions.ts';
import { type RememberedMoment, RememberedMomentsSchema } from '../../shared/vods/remembered-moments.ts';
import { EMPTY_VOD_DETAILS, type VodDetails } from '../../shared/vods/vod-details.ts';
import type { VodInfo } from '../../shared/vods/vod-info.ts';
import { request } from '../channel.ts';
import { clamped, Text } from '../checks.ts';

export type VodCaptureResult =
  { readonly ok: true; readonly path: string; readonly seconds: number; readonly clipId?: string } | CaptureFailure;

/** VODs are opened by their links. */
export const vodRequests = {
  /** What a pasted text opens. */
  resolveLink: request<(text: string) => ResolvedLink>('links:resolve', [Text.catch('')]),
  /** null: no such VOD is open, as after a restart. */
  vodInfo: request<(vodId: VodId) => VodInfo | null>('links:vod', [Vod], { otherwise: null }),
  vodDetails: request<(vodId: VodId) => VodDetails>('links:vodDetails', [Vod], { otherwise: EMPTY_VOD_DETAILS }),
  /** What comments on YouTube point at; null elsewhere, and when they couldn't be read. */
  vodComments: request<(vodId: VodId) => readonly CommentMention[] | null>('links:vodComments', [Vod], {
    otherwise: null,
  }),

  /** Saves the seconds before `end` as a clip. */
  captureVod: request<
    (vodId: VodId, end: number, seconds: number, highlight?: HighlightLevel | null) => VodCaptureResult
  >(
    'links:captureVod',
    [Vod, z.number(), clamped(1, VOD_CLIP_MAX_SECONDS), z.enum(HIGHLIGHT_LEVELS).nullable().catch(null)],
    { otherwise: captureFailed },
  ),
  /** How many seconds such a clip usually takes to come; null when nobody knows yet. */
  vodClipUsual: request<(vodId: VodId, seconds: number) => number | null>('links:vodClipUsual', [Vod, z.number()], {
    otherwise: null,
  }),

  vodMoments: request<(key: VodKey) => readonly RememberedMoment[]>('links:vodMoments', [VodKeySchema], {
    otherwise: [],
  }),
  rememberVodMoments: request<(key: VodKey, moments: RememberedMoment[]) => void>(
    'links:rememberVodMoments',
    [VodKeySchema, RememberedMomentsSchema],
    { otherwise: undefined },
  ),
};

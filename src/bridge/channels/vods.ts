import { z } from 'zod';
import { type CaptureFailure, captureFailed } from '../../shared/live/capture.ts';
import { request } from '../channel.ts';
import { clamped, Text, textUpTo } from '../checks.ts';
import { HIGHLIGHT_LEVELS, type HighlightLevel } from './highlights.ts';

const VodKey = textUpTo(300);
/** A stretch of a VOD that the user marked; the picture is a JPEG data address. */
export const VodMomentSchema = z.object({
  start: z.number().min(0),
  end: z.number().gt(0),
  title: z.string().max(200),
  picture: z.string().startsWith('data:image/jpeg').max(100_000).nullable(),
  clipId: z.string().min(1).max(100).nullable(),
});
export type VodMoment = z.infer<typeof VodMomentSchema>;

export type VodCaptureResult =
  { readonly ok: true; readonly path: string; readonly seconds: number; readonly clipId?: string } | CaptureFailure;

export const vodRequests = {
  vodInfo: request<(vodId: string) => unknown>('links:vod', [Text], { otherwise: null }),
  vodDetails: request<(vodId: string) => unknown>('links:vodDetails', [Text], {
    otherwise: { chapters: [], muted: [], clips: null, heat: [] },
  }),
  vodComments: request<(vodId: string) => unknown>('links:vodComments', [Text], { otherwise: null }),

  captureVod: request<
    (vodId: string, end: number, seconds: number, highlight?: HighlightLevel | null) => VodCaptureResult
  >('links:captureVod', [Text, z.number(), clamped(1, 600), z.enum(HIGHLIGHT_LEVELS).nullable().catch(null)], {
    otherwise: captureFailed,
  }),
  vodClipUsual: request<(vodId: string, seconds: number) => number | null>('links:vodClipUsual', [Text, z.number()], {
    otherwise: null,
  }),

  vodMoments: request<(key: string) => VodMoment[]>('links:vodMoments', [VodKey], { otherwise: [] }),
  rememberVodMoments: request<(key: string, moments: VodMoment[]) => void>(
    'links:rememberVodMoments',
    [VodKey, z.array(VodMomentSchema).max(500)],
    { otherwise: undefined },
  ),
};

import { z } from 'zod';
import type { AccountsDocument } from '../../shared/accounts/accounts-document.ts';
import type { LiveStatus, LiveStatusSnapshot } from '../../shared/live/live-status.ts';
import type { TwitchConnectionStatus } from '../../shared/live/twitch-connection.ts';
import { request } from '../channel.ts';
import { clamped, optional, orNone, Text, textUpTo } from '../checks.ts';

/** Live streams, the clips out of them, pasted links and the VODs behind them. */

const SessionIds = z.array(Text).max(6);

/** Where one stream of a clip ends (epoch ms), and how far its sound is off (ms). */
const StreamCutSchema = z.object({ end: z.number(), soundShift: z.number().min(-300_000).max(300_000) });
export type StreamCut = z.infer<typeof StreamCutSchema>;

export const HIGHLIGHT_LEVELS = ['very-likely', 'likely', 'maybe'] as const;
export type HighlightLevel = (typeof HIGHLIGHT_LEVELS)[number];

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

export interface CaptureFailure {
  readonly ok: false;
  readonly reason: string;
  readonly failure?: string | null;
}
export interface CaptureFile {
  readonly sessionId: string;
  readonly path: string;
  readonly start: number;
  readonly end: number;
  /** Absent when the clip library could not take the file. */
  readonly clipId?: string;
}
export type CaptureResult =
  | { readonly ok: true; readonly path: string; readonly seconds: number; readonly files: readonly CaptureFile[] }
  | CaptureFailure;
export type VodCaptureResult =
  { readonly ok: true; readonly path: string; readonly seconds: number; readonly clipId?: string } | CaptureFailure;

const failed: CaptureFailure = { ok: false, reason: 'failed' };

export const streamRequests = {
  getAccounts: request<() => AccountsDocument>('accounts:get', [], { beforeSignIn: true }),
  saveAccounts: request<(doc: AccountsDocument) => AccountsDocument>('accounts:save', [z.custom<AccountsDocument>()]),

  liveStatus: request<() => LiveStatusSnapshot>('live:status', [], { beforeSignIn: true }),
  checkStreamerNow: request<(id: string) => LiveStatus | null>('live:checkNow', [Text], { otherwise: null }),
  soundCorrections: request<() => unknown>('live:soundCorrections', []),

  openStream: request<
    (streamerId: string, maxHeight?: number) => { ok: true; id: string; url: string } | CaptureFailure
  >('streams:open', [Text, orNone(z.int().min(1).max(4320))], { otherwise: { ok: false, reason: 'not-found' } }),
  closeStream: request<(id: string) => void>('streams:close', [Text], { beforeSignIn: true, otherwise: undefined }),
  streamQualities: request<(id: string) => string[]>('streams:qualities', [Text], { otherwise: [] }),
  setStreamQuality: request<
    (id: string, quality: string, remember?: boolean) => { ok: true; url: string; gen: number } | { ok: false }
  >(
    'streams:setQuality',
    [Text, z.string().regex(/^(auto|\d+p\d*)$/), z.unknown().transform((remember) => remember !== false)],
    { otherwise: { ok: false } },
  ),
  finishStreamQuality: request<(id: string, gen: number, kept: boolean) => void>(
    'streams:finishQuality',
    [Text, z.number(), z.boolean()],
    { otherwise: undefined },
  ),

  bufferStatus: request<(sessionIds: string[]) => Record<string, unknown>>('capture:bufferStatus', [SessionIds], {
    beforeSignIn: true,
    otherwise: {},
  }),
  capture: request<(sessionIds: string[], seconds: number, endAt: number, streams?: StreamCut[]) => CaptureResult>(
    'capture:clip',
    [SessionIds, clamped(1, 120), z.number(), optional(z.array(StreamCutSchema))],
    {
      valid: (sessionIds, _seconds, _endAt, streams) => !streams || streams.length === sessionIds.length,
      otherwise: failed,
    },
  ),

  resolveLink: request<(url: string) => unknown>('links:resolve', [Text.catch('')]),
  downloadLink: request<(url: string, title?: string) => { ok: true; path: string; seconds: number } | CaptureFailure>(
    'links:download',
    [Text, orNone(Text)],
    { otherwise: failed },
  ),
  cancelLinkDownload: request<() => void>('links:cancelDownload', [], { beforeSignIn: true }),

  vodInfo: request<(vodId: string) => unknown>('links:vod', [Text], { otherwise: null }),
  captureVod: request<
    (vodId: string, end: number, seconds: number, highlight?: HighlightLevel | null) => VodCaptureResult
  >('links:captureVod', [Text, z.number(), clamped(1, 600), z.enum(HIGHLIGHT_LEVELS).nullable().catch(null)], {
    otherwise: failed,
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

  twitchStatus: request<() => TwitchConnectionStatus>('twitch:status', [], { beforeSignIn: true }),
  twitchConnect: request<() => unknown>('twitch:connect', []),
  twitchCancel: request<() => void>('twitch:cancel', [], { beforeSignIn: true }),
  twitchDisconnect: request<() => void>('twitch:disconnect', []),
};

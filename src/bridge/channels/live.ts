import { z } from 'zod';
import type { LiveStatus, LiveStatusSnapshot } from '../../shared/live/live-status.ts';
import type { TwitchConnectionStatus } from '../../shared/live/twitch-connection.ts';
import { event, request } from '../channel.ts';
import { clamped, optional, orNone, Text } from '../checks.ts';

const SessionIds = z.array(Text).max(6);

/** Where one stream of a clip ends (epoch ms), and how far its sound is off (ms). */
const StreamCutSchema = z.object({ end: z.number(), soundShift: z.number().min(-300_000).max(300_000) });
export type StreamCut = z.infer<typeof StreamCutSchema>;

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

export const captureFailed: CaptureFailure = { ok: false, reason: 'failed' };

/** Who is live, the open streams and their last minutes on disk, and the user's own Twitch login. */
export const liveRequests = {
  liveStatus: request<() => LiveStatusSnapshot>('live:status', [], { beforeSignIn: true }),
  checkStreamerNow: request<(id: string) => LiveStatus | null>('live:checkNow', [Text], { otherwise: null }),
  searchStreamers: request<(query: string) => unknown[]>('streamers:search', [Text], { otherwise: [] }),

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
      otherwise: captureFailed,
    },
  ),
  soundCorrections: request<() => unknown>('live:soundCorrections', []),

  twitchStatus: request<() => TwitchConnectionStatus>('twitch:status', [], { beforeSignIn: true }),
  twitchConnect: request<() => unknown>('twitch:connect', []),
  twitchCancel: request<() => void>('twitch:cancel', [], { beforeSignIn: true }),
  twitchDisconnect: request<() => void>('twitch:disconnect', []),
  twitchFollows: request<() => unknown>('twitch:follows', []),
};

export const liveEvents = {
  liveStatusChanged: event<LiveStatusSnapshot>()('live:statusChanged', 'onLiveStatus'),
  soundCorrectionsChanged: event<unknown>()('live:soundCorrectionsChanged', 'onSoundCorrections'),
  twitchStatusChanged: event<TwitchConnectionStatus>()('twitch:statusChanged', 'onTwitchStatus'),
};

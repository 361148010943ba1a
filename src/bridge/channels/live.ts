/*
 * Declares the calls around live streams: who is live, opening and closing streams, their quality,
 * cutting a clip from the buffer, and the Twitch connection. A change of quality takes two calls:
 * `setStreamQuality` answers a `PreparedQuality`, and `finishStreamQuality` then reports with a
 * `gen` whether it was kept. The quality must read like `auto`, `720p` or `1080p60`; a bare `720`
 * fails the pattern. `remember` counts as true unless it is exactly `false`, so leaving it out
 * means yes. Live status, sound corrections and the Twitch status can each be asked for and also
 * arrive as events.
 */
import { z } from 'zod';
import type { BufferStatus } from '../../shared/live/buffer-status.ts';
import { type CaptureResult, captureFailed, type StreamCut } from '../../shared/live/capture.ts';
import type { FollowedChannels } from '../../shared/live/followed-channels.ts';
import type { LiveStatus, LiveStatusSnapshot } from '../../shared/live/live-status.ts';
import type { OpenStreamResult, PreparedQuality } from '../../shared/live/open-stream.ts';
import type { SoundCorrections } from '../../shared/live/sound-corrections.ts';
import type { StreamerSearchResult } from '../../shared/live/streamer-search.ts';
import type { TwitchConnectionStatus } from '../../shared/live/twitch-connection.ts';
import { event, request } from '../channel.ts';
import { clamped, optional, orNone, Text } from '../checks.ts';

/**
 * Used by `bufferStatus` and `capture` alike, so both take at most six sessions. An empty list
 * passes.
 */
const SessionIds = z.array(Text).max(6);

/**
 * The shift may go either way, and both limits are included: -300,000 passes, -300,001 is refused.
 * `end` may be any finite number.
 */
const StreamCutSchema = z.object({ end: z.number(), soundShift: z.number().min(-300_000).max(300_000) });

/** Who is live, the open streams and their last minutes on disk, and the user's own Twitch login. */
export const liveRequests = {
  liveStatus: request<() => LiveStatusSnapshot>('live:status', [], { beforeSignIn: true }),
  checkStreamerNow: request<(id: string) => LiveStatus | null>('live:checkNow', [Text], { otherwise: null }),
  searchStreamers: request<(query: string) => StreamerSearchResult[]>('streamers:search', [Text], { otherwise: [] }),

  /** For a streamer who is open already: the same stream, ready to be played anew. */
  openStream: request<(streamerId: string, maxHeight?: number) => OpenStreamResult>(
    'streams:open',
    [Text, orNone(z.int().min(1).max(4320))],
    { otherwise: { ok: false, reason: 'not-found' } },
  ),
  /** By the stream's id; while the stream is still being opened, by the streamer's. */
  closeStream: request<(id: string) => void>('streams:close', [Text], { beforeSignIn: true, otherwise: undefined }),
  streamQualities: request<(id: string) => string[]>('streams:qualities', [Text], { otherwise: [] }),
  setStreamQuality: request<(id: string, quality: string, remember?: boolean) => PreparedQuality>(
    'streams:setQuality',
    [Text, z.string().regex(/^(auto|\d+p\d*)$/), z.unknown().transform((remember) => remember !== false)],
    { otherwise: { ok: false } },
  ),
  finishStreamQuality: request<(id: string, gen: number, kept: boolean) => void>(
    'streams:finishQuality',
    [Text, z.number(), z.boolean()],
    { otherwise: undefined },
  ),

  bufferStatus: request<(sessionIds: string[]) => Record<string, BufferStatus>>('capture:bufferStatus', [SessionIds], {
    beforeSignIn: true,
    otherwise: {},
  }),
  capture: request<(sessionIds: string[], seconds: number, endAt: number, streams?: StreamCut[]) => CaptureResult>(
    'capture:clip',
    [SessionIds, clamped(1, 120), z.number(), optional(z.array(StreamCutSchema))],
    {
      // The cuts belong to the sessions by position, so there must be as many of one as of the
      // other: two sessions with two cuts pass, two with one don't. Leaving the cuts out is fine,
      // but an empty array isn't the same as none, since it is truthy and its length 0 is compared
      // too.
      valid: (sessionIds, _seconds, _endAt, streams) => !streams || streams.length === sessionIds.length,
      otherwise: captureFailed,
    },
  ),
  soundCorrections: request<() => SoundCorrections>('live:soundCorrections', []),

  twitchStatus: request<() => TwitchConnectionStatus>('twitch:status', [], { beforeSignIn: true }),
  twitchConnect: request<() => TwitchConnectionStatus>('twitch:connect', []),
  twitchCancel: request<() => void>('twitch:cancel', [], { beforeSignIn: true }),
  twitchDisconnect: request<() => void>('twitch:disconnect', []),
  twitchFollows: request<() => FollowedChannels>('twitch:follows', []),
};

/**
 * Each event carries the same type that its request answers, so one handler can take both the
 * first state and later ones.
 */
export const liveEvents = {
  liveStatusChanged: event<LiveStatusSnapshot>()('live:statusChanged', 'onLiveStatus'),
  soundCorrectionsChanged: event<SoundCorrections>()('live:soundCorrectionsChanged', 'onSoundCorrections'),
  twitchStatusChanged: event<TwitchConnectionStatus>()('twitch:statusChanged', 'onTwitchStatus'),
};

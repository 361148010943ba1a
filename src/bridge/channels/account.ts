import { z } from 'zod';
import { CAPTION_STYLES } from '../../shared/settings/choices.ts';
import { SIGN_IN_PROVIDERS, type SignInProvider } from '../../shared/sign-in/providers.ts';
import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import type { SyncStatus } from '../../shared/sync/sync-status.ts';
import type { FailureReason } from '../../shared/words/failure.ts';
import { request } from '../channel.ts';
import { Anything, entriesOf, OnlyTrue, orNone, Text } from '../checks.ts';

/** The account with its sign-in and sync, and the highlights that the service finds in VODs. */

const Provider = z.enum(SIGN_IN_PROVIDERS, 'unknown login');

export const SYNC_CHOICES = ['both', 'computer', 'account'] as const;
export type SyncChoice = (typeof SYNC_CHOICES)[number];

const Place = z.int().min(0);
/** What one request may ask to be made before the rest. */
const WANTED_MAX = 64;

const WantedSchema = z.object({ place: Place, time: z.number() });
export type WantedHighlight = z.infer<typeof WantedSchema>;

const VodSecond = z.number().max(172_800);
const SpanSchema = z.object({ start: VodSecond.min(0), end: VodSecond.gt(0) });
export type HighlightSpan = z.infer<typeof SpanSchema>;

export const NOT_A_CLIP_REASONS = ['nothing', 'routine', 'edges', 'caption', 'other'] as const;
const NotAClipSchema = z.union([
  z.literal('undo'),
  z.object({
    reason: z.enum(NOT_A_CLIP_REASONS).nullable().default(null),
    comment: z.string().max(280).nullable().default(null),
  }),
]);
export type NotAClip = z.infer<typeof NotAClipSchema>;

const noHighlights = { otherwise: { phase: 'off' } };

export const accountRequests = {
  signInStatus: request<() => SignInStatus>('signin:status', [], { beforeSignIn: true }),
  signIn: request<(provider: SignInProvider) => SignInStatus>('signin:start', [Provider], { beforeSignIn: true }),
  signInCancel: request<() => void>('signin:cancel', [], { beforeSignIn: true }),
  signOut: request<() => void>('signin:signOut', [], { beforeSignIn: true }),
  signInLink: request<(provider: SignInProvider) => SignInStatus>('signin:link', [Provider]),
  signInTransfer: request<(provider: SignInProvider) => SignInStatus>('signin:transfer', [Provider]),
  signInTransferConfirm: request<() => SignInStatus>('signin:transferConfirm', []),
  signInUsername: request<(username: string) => SignInStatus>('signin:username', [z.custom<string>()]),
  signInUsernameSuggestion: request<() => string | null>('signin:usernameSuggestion', []),
  signInDeleteAccount: request<() => { ok: true } | { ok: false; reason: FailureReason }>('signin:deleteAccount', []),

  syncStatus: request<() => SyncStatus>('sync:status', [], { beforeSignIn: true }),
  syncChoose: request<(choice: SyncChoice) => void>('sync:choose', [z.enum(SYNC_CHOICES, 'unknown choice')]),

  vodHighlights: request<(vodId: string) => unknown>('highlights:vod', [Text], noHighlights),
  findVodHighlights: request<(vodId: string, upTo?: number) => unknown>(
    'highlights:find',
    [Text, orNone(z.number().gt(0))],
    noHighlights,
  ),
  againVodHighlights: request<(vodId: string) => unknown>('highlights:again', [Text], noHighlights),
  stopVodHighlights: request<(vodId: string) => unknown>('highlights:stop', [Text], noHighlights),
  highlightCaption: request<(vodId: string, highlight: number, again?: boolean) => void>(
    'highlights:caption',
    [Text, Place, OnlyTrue],
    { otherwise: undefined },
  ),
  highlightCaptionStyle: request<
    (vodId: string, highlight: number, style: (typeof CAPTION_STYLES)[number] | null) => void
  >('highlights:captionStyle', [Text, Place, z.enum(CAPTION_STYLES).nullable()], { otherwise: undefined }),
  vodCaptions: request<(vodId: string) => unknown>('highlights:captions', [Text], { otherwise: null }),
  highlightsWanted: request<(vodId: string, wanted: WantedHighlight[]) => void>(
    'highlights:wanted',
    [Text, entriesOf(WantedSchema, WANTED_MAX)],
    { otherwise: undefined },
  ),
  vodPictures: request<(vodId: string) => unknown[]>('highlights:pictures', [Text], { otherwise: [] }),
  vodFilmWanted: request<(vodId: string, times: number[]) => number[]>(
    'highlights:filmWanted',
    [Text, entriesOf(z.number().min(0), WANTED_MAX)],
    { otherwise: [] },
  ),
  vodStrip: request<(vodId: string, from: number, to: number) => unknown>(
    'highlights:strip',
    [Text, z.number(), z.number()],
    { valid: (_vodId, from, to) => to > from && to - from <= 1800, otherwise: null },
  ),
  highlightNotAClip: request<(vodId: string, highlight: HighlightSpan, said: NotAClip) => void>(
    'highlights:notAClip',
    [Text, SpanSchema, NotAClipSchema],
    { otherwise: undefined },
  ),
  reportHighlight: request<(vodId: string, event: unknown) => void>('highlights:report', [Text, Anything], {
    otherwise: undefined,
  }),
  vodDetails: request<(vodId: string) => unknown>('links:vodDetails', [Text], {
    otherwise: { chapters: [], muted: [], clips: null, heat: [] },
  }),
  vodComments: request<(vodId: string) => unknown>('links:vodComments', [Text], { otherwise: null }),
};

import { z } from 'zod';
import { type HighlightsKey, type VodId, VodIdSchema } from '../../shared/links/vod-ids.ts';
import { CAPTION_STYLES } from '../../shared/settings/choices.ts';
import { event, request } from '../channel.ts';
import { Anything, entriesOf, OnlyTrue, orNone } from '../checks.ts';

export const HIGHLIGHT_LEVELS = ['very-likely', 'likely', 'maybe'] as const;
export type HighlightLevel = (typeof HIGHLIGHT_LEVELS)[number];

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

/** The highlights that the service finds in VODs, with their captions and pictures. */
export const highlightRequests = {
  vodHighlights: request<(vodId: VodId) => unknown>('highlights:vod', [VodIdSchema], noHighlights),
  findVodHighlights: request<(vodId: VodId, upTo?: number) => unknown>(
    'highlights:find',
    [VodIdSchema, orNone(z.number().gt(0))],
    noHighlights,
  ),
  againVodHighlights: request<(vodId: VodId) => unknown>('highlights:again', [VodIdSchema], noHighlights),
  stopVodHighlights: request<(vodId: VodId) => unknown>('highlights:stop', [VodIdSchema], noHighlights),
  highlightsWanted: request<(vodId: VodId, wanted: WantedHighlight[]) => void>(
    'highlights:wanted',
    [VodIdSchema, entriesOf(WantedSchema, WANTED_MAX)],
    { otherwise: undefined },
  ),

  vodCaptions: request<(vodId: VodId) => unknown>('highlights:captions', [VodIdSchema], { otherwise: null }),
  highlightCaption: request<(vodId: VodId, highlight: number, again?: boolean) => void>(
    'highlights:caption',
    [VodIdSchema, Place, OnlyTrue],
    { otherwise: undefined },
  ),
  highlightCaptionStyle: request<
    (vodId: VodId, highlight: number, style: (typeof CAPTION_STYLES)[number] | null) => void
  >('highlights:captionStyle', [VodIdSchema, Place, z.enum(CAPTION_STYLES).nullable()], { otherwise: undefined }),

  vodPictures: request<(vodId: VodId) => unknown[]>('highlights:pictures', [VodIdSchema], { otherwise: [] }),
  vodFilmWanted: request<(vodId: VodId, times: number[]) => number[]>(
    'highlights:filmWanted',
    [VodIdSchema, entriesOf(z.number().min(0), WANTED_MAX)],
    { otherwise: [] },
  ),
  vodStrip: request<(vodId: VodId, from: number, to: number) => unknown>(
    'highlights:strip',
    [VodIdSchema, z.number(), z.number()],
    { valid: (_vodId, from, to) => to > from && to - from <= 1800, otherwise: null },
  ),

  highlightNotAClip: request<(vodId: VodId, highlight: HighlightSpan, said: NotAClip) => void>(
    'highlights:notAClip',
    [VodIdSchema, SpanSchema, NotAClipSchema],
    { otherwise: undefined },
  ),
  reportHighlight: request<(vodId: VodId, event: unknown) => void>('highlights:report', [VodIdSchema, Anything], {
    otherwise: undefined,
  }),
};

export const highlightEvents = {
  highlightsChanged: event<{ key: HighlightsKey; state: unknown }>()('highlights:changed', 'onVodHighlights'),
  highlightsCaptionsChanged: event<{ key: HighlightsKey; captions: unknown }>()(
    'highlights:captionsChanged',
    'onVodCaptions',
  ),
  highlightsPicturesChanged: event<{ key: HighlightsKey; pictures: unknown[]; missed?: unknown }>()(
    'highlights:picturesChanged',
    'onVodPictures',
  ),
  /** To the main window: the VOD to open. */
  highlightsOpenVod: event<VodId>()('highlights:openVod', 'onOpenVod'),
};

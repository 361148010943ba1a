import { z } from 'zod';
import { CAPTION_STYLES } from '../../shared/settings/choices.ts';
import { event, request } from '../channel.ts';
import { Anything, entriesOf, OnlyTrue, orNone, Text } from '../checks.ts';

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
  vodHighlights: request<(vodId: string) => unknown>('highlights:vod', [Text], noHighlights),
  findVodHighlights: request<(vodId: string, upTo?: number) => unknown>(
    'highlights:find',
    [Text, orNone(z.number().gt(0))],
    noHighlights,
  ),
  againVodHighlights: request<(vodId: string) => unknown>('highlights:again', [Text], noHighlights),
  stopVodHighlights: request<(vodId: string) => unknown>('highlights:stop', [Text], noHighlights),
  highlightsWanted: request<(vodId: string, wanted: WantedHighlight[]) => void>(
    'highlights:wanted',
    [Text, entriesOf(WantedSchema, WANTED_MAX)],
    { otherwise: undefined },
  ),

  vodCaptions: request<(vodId: string) => unknown>('highlights:captions', [Text], { otherwise: null }),
  highlightCaption: request<(vodId: string, highlight: number, again?: boolean) => void>(
    'highlights:caption',
    [Text, Place, OnlyTrue],
    { otherwise: undefined },
  ),
  highlightCaptionStyle: request<
    (vodId: string, highlight: number, style: (typeof CAPTION_STYLES)[number] | null) => void
  >('highlights:captionStyle', [Text, Place, z.enum(CAPTION_STYLES).nullable()], { otherwise: undefined }),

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
};

export const highlightEvents = {
  highlightsChanged: event<{ key: string; state: unknown }>()('highlights:changed', 'onVodHighlights'),
  highlightsCaptionsChanged: event<{ key: string; captions: unknown }>()('highlights:captionsChanged', 'onVodCaptions'),
  highlightsPicturesChanged: event<{ key: string; pictures: unknown[]; missed?: unknown }>()(
    'highlights:picturesChanged',
    'onVodPictures',
  ),
  /** To the main window: the key of the VOD to open. */
  highlightsOpenVod: event<string>()('highlights:openVod', 'onOpenVod'),
};

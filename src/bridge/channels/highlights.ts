/*
 * Declares the calls and events for the highlights of a VOD, all of the calls keyed by its id.
 * Looking up, finding, finding again and stopping each answer a `HighlightsState`, and later
 * changes to highlights, captions and pictures arrive as events. Caption calls name a highlight by
 * its place in the list, whereas `highlightNotAClip` takes a span. `vodStrip` also checks its two
 * times against each other: 0 to 1800 is valid, but 0 to 1801, or an end equal to the start,
 * isn't.
 */
import { z } from 'zod';
import type { CaptionStyle } from '../../shared/highlights/caption-choice.ts';
import type { CaptionsChange, HighlightCaption } from '../../shared/highlights/highlight-caption.ts';
import type { HighlightsChange, HighlightsState } from '../../shared/highlights/highlights-state.ts';
import { WANTED_MAX } from '../../shared/highlights/limits.ts';
import { type HighlightSpan, NotAClipNoteSchema, SpanSchema } from '../../shared/highlights/not-a-clip.ts';
import { type HighlightUsageEvent, HighlightUsageEventSchema } from '../../shared/highlights/usage-events.ts';
import type { PicturesChange, VodPicture, VodStrip } from '../../shared/highlights/vod-pictures.ts';
import { type VodId, VodIdSchema } from '../../shared/links/vod-ids.ts';
import { CAPTION_STYLES } from '../../shared/settings/choices.ts';
import { event, request } from '../channel.ts';
import { entriesOf, OnlyTrue, orNone } from '../checks.ts';

/** In the list of highlights, counted from 0. */
const Place = z.int().min(0);

/**
 * The place must be a whole number, but the time may be a fraction and has no lower bound, unlike
 * the times of `vodFilmWanted`, which start at 0.
 */
const WantedSchema = z.object({ place: Place, time: z.number() });
type WantedHighlight = z.infer<typeof WantedSchema>;

/** What the user said of a highlight that is none. */
const NotAClipSaidSchema = z.union([z.literal('undo'), NotAClipNoteSchema]);
/**
 * Either the word `'undo'` or a note. Inferred from the schema, so that the type and the check at
 * run time can't drift apart.
 */
export type NotAClipSaid = z.infer<typeof NotAClipSaidSchema>;

/**
 * Shared by the four requests that answer a `HighlightsState`. `as const` keeps the phase as the
 * literal `'off'`; without it the type would widen to `string` and no longer tell which phase is
 * meant.
 */
const noHighlights = { otherwise: { phase: 'off' } as const };

/** The highlights that the service finds in VODs, with their captions and pictures. */
export const highlightRequests = {
  vodHighlights: request<(vodId: VodId) => HighlightsState>('highlights:vod', [VodIdSchema], noHighlights),
  findVodHighlights: request<(vodId: VodId, upTo?: number) => HighlightsState>(
    'highlights:find',
    [VodIdSchema, orNone(z.number().gt(0))],
    noHighlights,
  ),
  againVodHighlights: request<(vodId: VodId) => HighlightsState>('highlights:again', [VodIdSchema], noHighlights),
  stopVodHighlights: request<(vodId: VodId) => HighlightsState>('highlights:stop', [VodIdSchema], noHighlights),
  highlightsWanted: request<(vodId: VodId, wanted: WantedHighlight[]) => void>(
    'highlights:wanted',
    [VodIdSchema, entriesOf(WantedSchema, WANTED_MAX)],
    { otherwise: undefined },
  ),

  /** null: the VOD has no list yet, or one without captions. */
  vodCaptions: request<(vodId: VodId) => readonly HighlightCaption[] | null>('highlights:captions', [VodIdSchema], {
    otherwise: null,
  }),
  highlightCaption: request<(vodId: VodId, highlight: number, again?: boolean) => void>(
    'highlights:caption',
    [VodIdSchema, Place, OnlyTrue],
    { otherwise: undefined },
  ),
  highlightCaptionStyle: request<(vodId: VodId, highlight: number, style: CaptionStyle | null) => void>(
    'highlights:captionStyle',
    [VodIdSchema, Place, z.enum(CAPTION_STYLES).nullable()],
    { otherwise: undefined },
  ),

  vodPictures: request<(vodId: VodId) => readonly VodPicture[]>('highlights:pictures', [VodIdSchema], {
    otherwise: [],
  }),
  /** Answers the times whose pictures won't come. */
  vodFilmWanted: request<(vodId: VodId, times: number[]) => readonly number[]>(
    'highlights:filmWanted',
    [VodIdSchema, entriesOf(z.number().min(0), WANTED_MAX)],
    { otherwise: [] },
  ),
  vodStrip: request<(vodId: VodId, from: number, to: number) => VodStrip | null>(
    'highlights:strip',
    [VodIdSchema, z.number(), z.number()],
    { valid: (_vodId, from, to) => to > from && to - from <= 1800, otherwise: null },
  ),

  highlightNotAClip: request<(vodId: VodId, highlight: HighlightSpan, said: NotAClipSaid) => void>(
    'highlights:notAClip',
    [VodIdSchema, SpanSchema, NotAClipSaidSchema],
    { otherwise: undefined },
  ),
  reportHighlight: request<(vodId: VodId, event: HighlightUsageEvent) => void>(
    'highlights:report',
    [VodIdSchema, HighlightUsageEventSchema],
    { otherwise: undefined },
  ),
};

/**
 * Each change has its own channel, so a page can follow captions or pictures without taking in the
 * highlights.
 */
export const highlightEvents = {
  highlightsChanged: event<HighlightsChange>()('highlights:changed', 'onVodHighlights'),
  highlightsCaptionsChanged: event<CaptionsChange>()('highlights:captionsChanged', 'onVodCaptions'),
  highlightsPicturesChanged: event<PicturesChange>()('highlights:picturesChanged', 'onVodPictures'),
  /** To the main window: the VOD to open. */
  highlightsOpenVod: event<VodId>()('highlights:openVod', 'onOpenVod'),
};

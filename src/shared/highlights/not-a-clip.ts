import { z } from 'zod';
import { MAX_VOD_SECONDS, NOT_A_CLIP_COMMENT_MAX } from './limits.ts';

const VodSecond = z.number().max(MAX_VOD_SECONDS);

/** By its span a highlight is told from the others, whichever list it stands in. */
export const SpanSchema = z.object({ start: VodSecond.min(0), end: VodSecond.gt(0) });
export type HighlightSpan = z.infer<typeof SpanSchema>;

export const NOT_A_CLIP_REASONS = ['nothing', 'routine', 'edges', 'caption', 'other'] as const;

/** Why the user passed a highlight over. */
export const NotAClipNoteSchema = z.object({
  reason: z.enum(NOT_A_CLIP_REASONS).nullable().default(null),
  comment: z.string().max(NOT_A_CLIP_COMMENT_MAX).nullable().default(null),
});

const NotAClipSchema = SpanSchema.extend(NotAClipNoteSchema.shape);
export type NotAClip = z.infer<typeof NotAClipSchema>;

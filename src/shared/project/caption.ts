import { z } from 'zod';
import { IdField, Length, Seconds } from './fields.ts';

/** The shortest caption, in seconds. */
export const MIN_CAPTION = 0.001;

/** One caption as shown: its times hold the settings' caption offset already. */
export const CaptionSchema = z.object({ id: IdField, start: Seconds, duration: Length, text: z.string() });
export type Caption = z.infer<typeof CaptionSchema>;

/**
 * A caption that the timing shows before the video begins or after it ends: at its own place, which no end holds back, and
 * with what is left of it there.
 */
export const HeldCaptionSchema = CaptionSchema.extend({
  start: z.number(),
  shown: z.object({ start: Seconds, duration: Length }).nullable(),
});
export type HeldCaption = z.infer<typeof HeldCaptionSchema>;

/** One heard word, timed by where it is spoken in the main track's sound. */
export const CaptionWordSchema = z.object({ text: z.string(), start: z.number(), end: z.number() });
export type CaptionWord = z.infer<typeof CaptionWordSchema>;

import { z } from 'zod';
import { IdField, Length, Seconds } from './fields.ts';

/** The shortest caption, in seconds. */
export const MIN_CAPTION = 0.001;

/** One caption as shown: its times hold the settings' caption offset already. */
export const CaptionSchema = z.object({ id: IdField, start: Seconds, duration: Length, text: z.string() });
export type Caption = z.infer<typeof CaptionSchema>;

/** One heard word, timed by where it is spoken in the main track's sound. */
export const CaptionWordSchema = z.object({ text: z.string(), start: z.number(), end: z.number() });
export type CaptionWord = z.infer<typeof CaptionWordSchema>;

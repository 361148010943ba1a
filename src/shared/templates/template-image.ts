import { z } from 'zod';
import { CropSchema } from '../project/crop.ts';
import { Length, Seconds, Share } from '../project/fields.ts';
import { placeFields } from '../project/overlay.ts';

/** When a template's item shows: for the whole clip, or at fixed seconds of it. */
export const TimingSchema = z.discriminatedUnion('whole', [
  z.object({ whole: z.literal(true) }),
  z.object({ whole: z.literal(false), start: Seconds, duration: Length }),
]);
export type TemplateTiming = z.infer<typeof TimingSchema>;

/** A picture that a template brings along, placed like an overlay. */
export const ImageSchema = z.object({
  /** The template's own copy of the file. */
  path: z.string().min(1),
  name: z.string(),
  width: z.int().min(0),
  height: z.int().min(0),
  ...placeFields,
  opacity: Share,
  crop: CropSchema.exactOptional(),
  timing: TimingSchema,
});
export type TemplateImage = z.infer<typeof ImageSchema>;

import { z } from 'zod';
import { CAPTION_LENGTHS } from '../project/caption-rules.ts';
import { ZOOM_MIN } from '../project/clip.ts';
import { droppingBad } from '../project/fields.ts';
import { settingsFields, withoutFit } from '../project/settings.ts';

/** The main video's scale and centre. */
const FramingSchema = z.object({ zoom: z.number().min(ZOOM_MIN), x: z.number(), y: z.number() });

const { masterVolume: _volume, autoLoudness: _loudness, addCaptions, ...settings } = settingsFields;

/**
 * What a template sets of a project's settings. It has always taken more than a project does, and a stored
 * template must read back as it was synced; so applying it leaves out what the project could not hold.
 */
export const LookSchema = z.preprocess(
  withoutFit,
  droppingBad(
    'framing',
    FramingSchema,
    z.object({
      ...settings,
      fillColor: z.string(),
      captionSize: z.number(),
      captionColor: z.string(),
      captionStrokeColor: z.string().default('#000000'),
      captionBackgroundColor: z.string().default('#000000'),
      captionShadowColor: z.string().default('#000000'),
      captionLength: z.enum(CAPTION_LENGTHS),
      captionOffset: z.number(),
      framing: FramingSchema.exactOptional(),
      addCaptions,
      // Releases up to 0.4.1 drop a template without it; nothing reads it any more.
      autoLoudness: z.boolean().default(true).catch(true),
      masterVolume: z.number(),
    }),
  ),
);
export type TemplateLook = z.infer<typeof LookSchema>;

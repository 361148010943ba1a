import { z } from 'zod';
import { CamPlaceSchema, FACECAM_LAYOUTS } from './facecam.ts';
import { MediaSchema } from './media.ts';
import { OverlaySchema } from './overlay.ts';
import { SettingsSchema } from './settings.ts';
import { ShapeSchema } from './shape.ts';
import { TextSchema } from './text-item.ts';

/** What a clip keeps for one look of a template: the changes made while it was shown in that look. */
export const VersionSchema = z.object({
  settings: SettingsSchema,
  texts: z.array(TextSchema),
  overlays: z.array(OverlaySchema),
  shapes: z.array(ShapeSchema),
  /** The pictures of those overlays that the clip itself does not have. */
  media: z.array(MediaSchema),
  facecams: z.array(
    z.object({
      id: z.string(),
      layout: z.enum(FACECAM_LAYOUTS),
      band: z.number(),
      places: z.array(CamPlaceSchema.nullable()),
    }),
  ),
  framing: z.array(z.object({ id: z.string(), zoom: z.number(), x: z.number(), y: z.number() })),
});
export type TemplateVersion = z.infer<typeof VersionSchema>;

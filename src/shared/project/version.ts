import { z } from 'zod';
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
});
export type TemplateVersion = z.infer<typeof VersionSchema>;

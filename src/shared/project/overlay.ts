import { z } from 'zod';
import { CropSchema } from './crop.ts';
import { IdField, Length, Seconds, Share } from './fields.ts';

/** The layer rows of the timeline, shared by overlays, shapes and texts. */
export const LayerRow = z.int().min(0).max(2);

/** The length given to a still picture placed on the timeline, in seconds. */
export const OVERLAY_SECONDS = 5;

/** Where a graphic stands: centre and size in percent of the frame, turned clockwise by degrees. */
export const placeFields = { x: z.number(), y: z.number(), w: Length, h: Length, rotation: z.number() };

/** A still picture, or a video layer when it has an in-point. */
export const OverlaySchema = z.object({
  id: IdField,
  mediaId: IdField,
  start: Seconds,
  duration: Length,
  ...placeFields,
  opacity: Share,
  crop: CropSchema.exactOptional(),
  /** The template that added the item; null for the user's own. */
  fromTemplate: z.string().nullable().default(null),
  /** For how long its template shows it, whatever the video's length; absent where that is as long as the video. */
  givenDuration: Length.exactOptional(),
  in: Seconds.exactOptional(),
  volume: z.number().min(0).max(2).exactOptional(),
  row: LayerRow.exactOptional(),
});
export type Overlay = z.infer<typeof OverlaySchema>;
export type VideoLayer = Overlay & { in: number };

export function isVideoLayer(overlay: Overlay): overlay is VideoLayer {
  return overlay.in !== undefined;
}

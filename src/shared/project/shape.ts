import { z } from 'zod';
import { ColorField, IdField, Length, Seconds, Share } from './fields.ts';
import { LayerRow, placeFields } from './overlay.ts';

export const SHAPE_FADES = ['none', 'up', 'down', 'left', 'right'] as const;
export type ShapeFade = (typeof SHAPE_FADES)[number];

export const ShapeSchema = z.object({
  id: IdField,
  start: Seconds,
  duration: Length,
  ...placeFields,
  color: ColorField,
  opacity: Share,
  /** Corner radius in percent of half the shorter side. */
  radius: z.number().min(0).max(100),
  /** The side toward which the fill turns transparent. */
  fade: z.enum(SHAPE_FADES),
  fromTemplate: z.string().nullable().default(null),
  givenDuration: Length.exactOptional(),
  row: LayerRow.exactOptional(),
});
export type Shape = z.infer<typeof ShapeSchema>;

import { z } from 'zod';
import { IdField, Length, Seconds } from './fields.ts';

/** A piece of music or a sound effect. */
export const AudioSchema = z.object({
  id: IdField,
  mediaId: IdField,
  start: Seconds,
  in: Seconds,
  duration: Length,
  volume: z.number().min(0).max(1.5),
  /** Decibels on top of the volume. */
  gainDb: z.number().min(-96).max(24),
  /** -100 is fully left, 100 fully right. */
  pan: z.number().min(-100).max(100),
  muted: z.boolean(),
  fadeIn: Seconds,
  fadeOut: Seconds,
  /** Quieter while a main-track clip with sound plays. */
  duck: z.boolean(),
});
export type AudioItem = z.infer<typeof AudioSchema>;

/** What is left of a ducked item's level. */
export const DUCK_LEVEL = 0.25;

export function audioLevel(item: AudioItem): number {
  return item.muted ? 0 : item.volume * 10 ** (item.gainDb / 20);
}

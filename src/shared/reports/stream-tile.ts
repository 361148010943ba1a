import { z } from 'zod';
import { FAILURE_REASONS } from '../words/failure.ts';
import { QualityText } from './report-fields.ts';
import { VIEW_SCREENS } from './screens.ts';

const TILE_STATES = ['starting', 'playing', 'reconnecting', 'offline', 'no-streamlink', 'failed'] as const;

const Since = z.number().min(0);

/** The user has loaded a live tile anew. */
export const StreamReloadSchema = z.object({
  streamerId: z.string(),
  state: z.enum(TILE_STATES),
  /** How long the tile had been in that state. */
  forMs: Since,
  /** How long the picture had stood still. */
  stillMs: Since.nullable().catch(null),
  quality: QualityText.nullable().catch(null),
  auto: z.boolean(),
  failure: z.enum(FAILURE_REASONS).nullable().catch(null),
});
export type StreamReload = z.infer<typeof StreamReloadSchema>;

/** A stream's own window has been closed. */
export const StreamPopOutSchema = z.object({
  streamerId: z.string(),
  /** How long it was open. */
  ms: Since,
  from: z.enum(VIEW_SCREENS),
});
export type StreamPopOut = z.infer<typeof StreamPopOutSchema>;

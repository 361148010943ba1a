import { z } from 'zod';
import { countUpTo, Seconds } from './report-fields.ts';

const VOD_LEAVE_SCREENS = [
  'home',
  'viewer',
  'vod',
  'library',
  'editor',
  'queue',
  'settings',
  'socials',
  'other',
] as const;

const Visit = z.string().regex(/^[\w-]{8,64}$/);
const PlayerCode = z
  .string()
  .regex(/^[A-Za-z][\w-]{0,47}$/)
  .nullable();
const Count = countUpTo(100_000);

/** The first picture of a VOD shows. */
const Started = z.strictObject({
  name: z.literal('vod_started'),
  visit: Visit,
  /** Since it was opened. */
  seconds: Seconds,
  /** It was opened once more, at its remembered place. */
  back: z.boolean(),
});

const PlayFailed = z.strictObject({
  name: z.literal('vod_play_failed'),
  visit: Visit,
  cause: z.enum(['error', 'timeout']),
  error_type: PlayerCode,
  error_details: PlayerCode,
  http_status: z.int().min(100).max(599).nullable(),
  seconds: Seconds,
  started: z.boolean(),
  offline: z.boolean(),
  back: z.boolean(),
});

/** How the visit went so far. */
const State = z.strictObject({
  name: z.literal('vod_visit'),
  visit: Visit,
  back: z.boolean(),
  started: z.boolean(),
  /** The VOD shows that it cannot play. */
  failed: z.boolean(),
  marked: Count,
  by_clip: Count,
  by_hand: Count,
  by_highlight: Count,
  saved: Count,
  saving: Count,
  unsaved: Count,
  restored: Count,
  clip_length: Seconds,
  /** Where the user went; null while the visit goes on. */
  left: z.enum(VOD_LEAVE_SCREENS).nullable(),
});

export const VodVisitEventSchema = z.discriminatedUnion('name', [Started, PlayFailed, State]);
export type VodVisitEvent = z.infer<typeof VodVisitEventSchema>;
export type VodVisitState = z.infer<typeof State>;

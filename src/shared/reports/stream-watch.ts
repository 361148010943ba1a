import { z } from 'zod';
import { countUpTo, Milliseconds, QualityText, ReportId } from './report-fields.ts';

const Count = countUpTo(1_000_000);
const SecondsBehind = z.number().min(0).max(3600).nullable();

/** How watching a live stream went so far; each report of a watch replaces the one before. */
export const StreamWatchSchema = z.object({
  watchId: ReportId,
  streamerId: ReportId,
  /** Without the time that it was paused or hidden. */
  watchedMs: Milliseconds,
  firstPictureMs: Milliseconds.nullable(),
  freezes: Count,
  freezeMs: Milliseconds,
  longestFreezeMs: Milliseconds,
  /** How long the freeze has lasted that still goes on; null while the picture moves. */
  frozenMs: Milliseconds.nullable(),
  /** Seconds behind live, as a rule and at worst. */
  behindMedian: SecondsBehind,
  behindWorst: SecondsBehind,
  reconnects: Count,
  recovered: Count,
  /** The most streams that played at once. */
  streams: Count,
  reloads: Count,
  triedAgain: Count,
  /** The one that played longest. */
  quality: QualityText.nullable(),
  auto: z.boolean(),
  failed: z.boolean(),
  /** null while the watch goes on. */
  ended: z.enum(['closed', 'offline']).nullable(),
  /** It carries on a watch that was already told of. */
  continued: z.boolean(),
});
export type StreamWatch = z.infer<typeof StreamWatchSchema>;

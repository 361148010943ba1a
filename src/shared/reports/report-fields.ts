import { z } from 'zod';

/** What the reports of the page are made of: whatever doesn't pass is dropped, for nothing else may reach an event. */

export const WEEK_SECONDS = 604_800;

export const ReportId = z.string().regex(/^[\w-]{1,64}$/);
export const Milliseconds = z
  .number()
  .min(0)
  .max(WEEK_SECONDS * 1000);
export const Seconds = z.number().min(0).max(WEEK_SECONDS);
export const countUpTo = (most: number) => z.int().min(0).max(most);
/** "1080p60" */
export const QualityText = z.string().regex(/^\d{2,4}p\d{0,3}$/);

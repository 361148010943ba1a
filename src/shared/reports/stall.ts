import { z } from 'zod';
import { MEASURED_SCREENS } from './screens.ts';

const TEN_MINUTES = 600_000;

/** A moment in which a screen stood still. */
export const StallSchema = z.object({
  screen: z.enum(MEASURED_SCREENS),
  ms: z
    .number()
    .min(0)
    .transform((ms) => Math.min(ms, TEN_MINUTES)),
});
export type Stall = z.infer<typeof StallSchema>;

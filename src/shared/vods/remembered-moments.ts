import { z } from 'zod';

export const MOMENTS_PER_VOD = 500;

/** A stretch of a VOD that the user marked, or has saved, for their next visit. */
export const RememberedMomentSchema = z.object({
  start: z.number().min(0),
  end: z.number().gt(0),
  /** Empty for a saved one, which goes by its clip's note. */
  title: z.string().max(200),
  /** What was seen when it was marked. */
  picture: z.string().startsWith('data:image/jpeg;base64,').max(100_000).nullable(),
  /** Once it is saved. */
  clipId: z.string().min(1).max(100).nullable(),
});
export type RememberedMoment = z.infer<typeof RememberedMomentSchema>;

export const RememberedMomentsSchema = z.array(RememberedMomentSchema).max(MOMENTS_PER_VOD);

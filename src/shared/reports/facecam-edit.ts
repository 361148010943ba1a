import { z } from 'zod';

/** What the user did with a facecam block; `suggested` when Strovia had found it. */
export const FacecamEditSchema = z.object({
  action: z.enum(['used', 'ignored', 'deleted', 'cut', 'trimmed', 'added']),
  suggested: z.boolean(),
  from: z.enum(['timeline', 'properties', 'menu', 'preview']).exactOptional(),
  longer: z.boolean().exactOptional(),
});
export type FacecamEdit = z.infer<typeof FacecamEditSchema>;

import { z } from 'zod';
import { LANES } from '../project/document.ts';
import { MEDIA_EXTENSIONS } from '../project/media-kind.ts';

const EXTENSIONS = new Set(['', 'other', ...Object.values(MEDIA_EXTENSIONS).flat()]);

const DroppedFile = z.object({
  ext: z.string().refine((extension) => EXTENSIONS.has(extension)),
  kind: z.enum(['video', 'audio', 'image', 'unread', 'refused']),
  landed: z.union([z.literal('nowhere'), z.object({ lane: z.enum(LANES), start: z.number() })]).optional(),
});

/** Files were dropped into the Editor, or dragged in and taken out again. */
export const FileDropSchema = z.object({
  place: z.enum(['media', 'timeline', 'none']),
  x: z.number(),
  y: z.number(),
  files: z.array(DroppedFile).max(100),
  /** The row under the pointer. */
  row: z
    .string()
    .regex(/^[a-z0-9-]{1,24}$/)
    .optional(),
  lane: z.enum(LANES).optional(),
  /** The time under the pointer. */
  at: z.number().optional(),
  /** The files had to wait for a drag that was still held. */
  waited: z.boolean().optional().catch(undefined),
  skipped: z.enum(['other-edit', 'failed']).optional(),
});
export type FileDrop = z.infer<typeof FileDropSchema>;

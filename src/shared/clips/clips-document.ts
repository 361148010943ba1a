import { z } from 'zod';
import { MediaSourceSchema } from '../project/media.ts';
import { recordsIn, type Understood } from '../repair.ts';

const Name = z.string().min(1);
/** Milliseconds since 1970, or null for what has not happened. */
const Moment = z.number().nullable().default(null);

/** One file that the user captured from a stream or a VOD. */
export const ClipRecordSchema = z.object({
  id: Name,
  /** Shared by the clips of one press: several views of one moment. */
  captureId: Name,
  path: Name,
  streamerId: z.string().nullable(),
  /** As it was at the capture; it may be empty. */
  streamerName: z.string(),
  capturedAt: z.number(),
  seconds: z.number(),
  /** The project that the clip opened as. */
  projectId: z.string().nullable().default(null),
  /** Opening the project alone does not count. */
  edited: z.boolean().default(false),
  renderedAt: Moment,
  /** A removed clip can come back until its file is deleted. */
  removedAt: Moment,
  /** The picture of its last frame exists. */
  framed: z.boolean().default(false),
  note: z.string().nullable().default(null),
  source: MediaSourceSchema.nullable().default(null),
});
export type ClipRecord = z.infer<typeof ClipRecordSchema>;

export const CLIPS_VERSION = 2;

/** The clip library, in the order in which the clips were saved. */
export interface ClipsDocument {
  version: typeof CLIPS_VERSION;
  clips: ClipRecord[];
}

/** Leaves out the clips that cannot be read. */
export function parseClipsDocument(stored: unknown): Understood<ClipsDocument> {
  const { value: clips, isWhole } = recordsIn(stored, 'clips', ClipRecordSchema);
  return { value: { version: CLIPS_VERSION, clips }, isWhole };
}

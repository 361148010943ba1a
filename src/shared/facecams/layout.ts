import { z } from 'zod';
import type { Streamer } from '../accounts/accounts-document.ts';
import { Share } from '../project/fields.ts';
import { fittingEntries, isRecord } from '../repair.ts';

export const LAYOUT_POSITIONS_MAX = 20;
export const LAYOUT_FACES_MAX = 10;
/** How many numbers describe a face. */
export const FACE_NUMBERS = 128;

const PositionSchema = z.object({
  box: z.tuple([Share, Share, Share, Share]),
  kind: z.enum(['boxed', 'greenscreen']),
  clips: z.int().min(1),
  /** In seconds since 1970. */
  last_seen: z.number(),
});
const FaceSchema = z.array(z.number()).length(FACE_NUMBERS);

/** Where a streamer's cams stand and what the face in them looks like, as the users of Strovia tell each other. */
export interface Layout {
  readonly positions: readonly z.infer<typeof PositionSchema>[];
  readonly faces: readonly number[][];
}

/** Faces decide who is recognised: what isn't in the form of a layout that we send ourselves is left out. */
export function readLayout(value: unknown): Layout {
  const { positions, faces } = isRecord(value) ? value : {};
  return {
    positions: fittingEntries(Array.isArray(positions) ? positions : [], PositionSchema).slice(0, LAYOUT_POSITIONS_MAX),
    faces: fittingEntries(Array.isArray(faces) ? faces : [], FaceSchema).slice(0, LAYOUT_FACES_MAX),
  };
}

/** Under this name the service knows a streamer. */
export const layoutKey = ({ platform, channel }: Pick<Streamer, 'platform' | 'channel'>) =>
  `${platform}/${channel.toLowerCase()}`;

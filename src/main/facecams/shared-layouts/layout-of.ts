import { clamp } from '../../../shared/clamp.ts';
import { FACE_NUMBERS, LAYOUT_FACES_MAX, LAYOUT_POSITIONS_MAX, type Layout } from '../../../shared/facecams/layout.ts';
import type { StreamerMemory } from '../memory/streamer-memory.ts';

const share = (edge: number) => Math.round(clamp(edge, 0, 1) * 1e5) / 1e5;

/** What of a streamer's memory others may use: where the cams stood most often, and the newest faces. */
export function layoutOf({ positions, faces }: StreamerMemory): Layout {
  return {
    positions: positions
      .toSorted((one, other) => other.clips - one.clips)
      .slice(0, LAYOUT_POSITIONS_MAX)
      .map(({ box: [left, top, right, bottom], kind, clips, last_seen }) => ({
        box: [share(left), share(top), share(right), share(bottom)],
        kind,
        clips: Math.max(1, clips),
        last_seen,
      })),
    faces: faces.filter(({ length }) => length === FACE_NUMBERS).slice(-LAYOUT_FACES_MAX),
  };
}

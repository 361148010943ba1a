import { LAYOUT_FACES_MAX, LAYOUT_POSITIONS_MAX, type Layout } from '../../src/shared/facecams/layout.ts';
import { boxIoU } from '../../src/shared/facecams/overlap.ts';

const SAME_PLACE_IOU = 0.5;

/** What several users told of one streamer, the latest of them first: places that overlap are one. */
export function mergeLayouts(layouts: readonly Layout[]): Layout {
  const merged: Layout['positions'][number][] = [];
  for (const position of layouts.flatMap(({ positions }) => positions)) {
    const { box, kind, clips, last_seen } = position;
    const at = merged.findIndex((known) => known.kind === kind && boxIoU(known.box, box) >= SAME_PLACE_IOU);
    const known = merged[at];
    if (!known) merged.push(position);
    else merged[at] = { ...known, clips: known.clips + clips, last_seen: Math.max(known.last_seen, last_seen) };
  }
  return {
    positions: merged.toSorted((one, other) => other.clips - one.clips).slice(0, LAYOUT_POSITIONS_MAX),
    faces: layouts.flatMap(({ faces }) => faces.toReversed()).slice(0, LAYOUT_FACES_MAX),
  };
}

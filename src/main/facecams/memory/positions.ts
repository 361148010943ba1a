import { z } from 'zod';
import { boxIoU } from '../../../shared/facecams/overlap.ts';
import { type Cam, CamSchema } from '../../../shared/project/facecam.ts';

export type KnownCam = Pick<Cam, 'box' | 'kind'>;
export const KnownCamSchema = CamSchema.omit({ place: true });

const Count = z.int().min(0);

/** A place in the picture at which a streamer's cam has shown. */
export const PositionSchema = KnownCamSchema.extend({
  /** How often it was kept, and in how many files. */
  clips: Count,
  sources: Count,
  _sources: z.array(z.string()),
  /** In seconds since 1970. */
  last_seen: z.number(),
});
export type Position = z.infer<typeof PositionSchema>;

const POSITION_MATCH_IOU = 0.5;
const KNOWN_CAM_IOU = 0.6;
/** A place counts from the second time on, and for this many seconds. */
const LEAST_CLIPS = 2;
const LONGEST_AGE = 90 * 24 * 60 * 60;

/** The places with some kept cams counted in. */
export function mergePositions(
  positions: readonly Position[],
  cams: readonly KnownCam[],
  source: string,
  now: number,
): Position[] {
  const merged = [...positions];
  for (const { box, kind } of cams) {
    const at = merged.findIndex((known) => known.kind === kind && boxIoU(known.box, box) >= POSITION_MATCH_IOU);
    const known = merged[at];
    if (!known) {
      merged.push({ box, kind, clips: 1, sources: 1, _sources: [source], last_seen: now });
      continue;
    }
    const sources = known._sources.includes(source) ? known._sources : [...known._sources, source];
    const last_seen = Math.max(known.last_seen, now);
    merged[at] = { ...known, clips: known.clips + 1, sources: sources.length, _sources: sources, last_seen };
  }
  return merged;
}

/** Where a streamer's cams may be expected: as last kept, where they have settled, and where others saw them. */
export function knownCamBoxes(
  chosen: readonly KnownCam[],
  positions: readonly Position[],
  now: number,
  shared: readonly KnownCam[] = [],
): KnownCam[] {
  const known = chosen.map(({ box, kind }): KnownCam => ({ box, kind }));
  const settled = positions.filter(
    ({ clips, sources, last_seen }) => clips >= LEAST_CLIPS && sources >= 1 && now - last_seen <= LONGEST_AGE,
  );
  for (const { box, kind } of [...settled, ...shared]) {
    const isListed = known.some((cam) => cam.kind === kind && boxIoU(cam.box, box) >= KNOWN_CAM_IOU);
    if (!isListed) known.push({ box, kind });
  }
  return known;
}

import { boxIoU } from '../../../../shared/facecams/overlap.ts';
import type { CamCandidate } from '../boxed/cam-candidate.ts';
import type { FrameLayout } from '../layouts/frame-layout.ts';
import { SAME_CAM_IOU } from '../rules/analysis-config.ts';

/** Places in the list of boxed cams, ascending. */
export type CamSet = readonly number[];

/** What the close look at a moment found. */
export interface MomentFrame {
  readonly layout: FrameLayout;
  readonly cams: readonly CamCandidate[];
}

/** What is certain of some samples, whatever the series say. */
export interface Hints {
  readonly samples: readonly number[];
  /** The cams seen at each of these samples. */
  readonly layouts: readonly CamSet[];
  /** Samples at which the streamer fills the frame. */
  readonly absentAt: readonly number[];
}

export function momentHints(
  frames: readonly MomentFrame[],
  boxed: readonly Pick<CamCandidate, 'box' | 'kind'>[],
  moments: readonly number[],
  step: number,
): Hints {
  const samples = moments.map((moment) => Math.floor(moment / step));
  const layouts = frames.map(({ cams }) => {
    const seen = cams.flatMap((cam) => placeOf(cam, boxed) ?? []);
    return [...new Set(seen)].sort((a, b) => a - b);
  });
  const full = samples.filter((_, place) => frames[place].layout === 'fullframe');
  return { samples, layouts, absentAt: full.length >= 2 ? full : [] };
}

function placeOf(cam: CamCandidate, boxed: readonly Pick<CamCandidate, 'box' | 'kind'>[]): number | undefined {
  let found: number | undefined;
  let most = SAME_CAM_IOU;
  for (const [place, { box, kind }] of boxed.entries()) {
    const alike = kind === cam.kind ? boxIoU(cam.box, box) : 0;
    if (alike < most) continue;
    found = place;
    most = alike;
  }
  return found;
}

/** The set that at least so many of the sets are, if it holds every cam that any of them has. */
function steadyLayout(sets: readonly CamSet[], least: number): CamSet | undefined {
  const all = [...new Set(sets.flat())].sort((a, b) => a - b);
  const equal = sets.filter((set) => isSameSet(set, all));
  return all.length > 0 && equal.length >= least ? all : undefined;
}

export const isSameSet = (one: CamSet, other: CamSet): boolean =>
  one.length === other.length && one.every((cam, place) => cam === other[place]);

/** Whether every moment saw exactly the same cams, so that nothing needs to be followed. */
export const steadyThroughout = ({ layouts, absentAt }: Hints, moments: number): CamSet | undefined =>
  absentAt.length === 0 ? steadyLayout(layouts, Math.max(2, moments)) : undefined;

import { boxIoU } from '../../../../shared/facecams/overlap.ts';
import type { CamCandidate } from '../boxed/cam-candidate.ts';
import type { Box } from '../frames/frame.ts';
import { SAME_CAM_IOU } from '../rules/analysis-config.ts';

/** A cam and the places of the windows that found it. */
export interface CamCluster extends CamCandidate {
  readonly at: ReadonlySet<number>;
}

export const isSameCam = (one: { readonly box: Box }, other: { readonly box: Box }) =>
  boxIoU(one.box, other.box) >= SAME_CAM_IOU;

/** Sides this close to the best drawn ones are as good. */
const SIDES_ALIKE = 0.01;
const sidesOf = ({ detail }: CamCandidate) => detail.sides ?? 0;

/**
 * Brings together what the windows found in one place. A cluster shows its best cam: by score, or with the rule
 * "border" the best framed one.
 */
export function clusterCams(camsOfWindows: readonly (readonly CamCandidate[])[], rule: string): CamCluster[] {
  const clusters: { shown: CamCandidate; at: Set<number>; members: CamCandidate[] }[] = [];
  for (const [place, cams] of camsOfWindows.entries()) {
    for (const cam of cams) {
      const known = clusters.find(({ shown }) => isSameCam(shown, cam));
      if (!known) {
        clusters.push({ shown: cam, at: new Set([place]), members: [cam] });
        continue;
      }
      known.at.add(place);
      known.members.push(cam);
      if (cam.score > known.shown.score) known.shown = cam;
    }
  }
  return clusters.map(({ shown, at, members }) => {
    const framed = rule === 'border' && shown.kind === 'boxed' ? bestFramed(members) : shown;
    return { ...framed, at };
  });
}

function bestFramed(members: readonly CamCandidate[]): CamCandidate {
  const most = Math.max(...members.map(sidesOf));
  const framed = members.filter((cam) => sidesOf(cam) >= most - SIDES_ALIKE);
  return framed.reduce((best, cam) => (cam.score > best.score ? cam : best));
}

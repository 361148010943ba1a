import { boxIoU, containment } from '../../../../shared/facecams/overlap.ts';
import type { CamCandidate } from './cam-candidate.ts';

/** Above every containment there is. */
const NEVER = 1.01;

/** Of cams that lie over each other one stays: the first, or of one inside the other the better framed one. */
export function suppressOverlaps(
  cams: readonly CamCandidate[],
  mostIoU: number,
  mostContained = NEVER,
  containmentFirst = true,
): CamCandidate[] {
  const kept: CamCandidate[] = [];
  for (const cam of cams) {
    const place = placeFor(cam, kept, mostIoU, mostContained, containmentFirst);
    if (place === 'drop') continue;
    if (place !== 'add') kept.splice(kept.indexOf(place), 1);
    kept.push(cam);
  }
  return kept;
}

/** The kept cam that the new one replaces, or whether it is added or dropped. */
function placeFor(
  cam: CamCandidate,
  kept: readonly CamCandidate[],
  mostIoU: number,
  mostContained: number,
  containmentFirst: boolean,
): CamCandidate | 'add' | 'drop' {
  for (const other of kept) {
    // The cells of a wall stay, whatever lies over them.
    if (cam.detail.grid && !other.detail.grid) continue;
    const isSame = () => boxIoU(cam.box, other.box) >= mostIoU;
    if (!containmentFirst && isSame()) return 'drop';
    if (containment(cam.box, other.box) >= mostContained) {
      return (cam.detail.sides ?? 0) > (other.detail.sides ?? 0) ? other : 'drop';
    }
    if (containmentFirst && isSame()) return 'drop';
  }
  return 'add';
}

import { boxIoU } from '../../../../shared/facecams/overlap.ts';
import type { Box } from '../frames/frame.ts';

/** A face that shows in several frames, at the place where it was first seen. */
interface FaceCluster {
  readonly box: Box;
  support: number;
}

/** A higher face fills the frame: it is in no cam. */
const TALLEST = 0.35;

const heightOf = ({ box: [, top, , bottom] }: FaceCluster) => bottom - top;

export function faceClusters(facesOfFrames: readonly (readonly Box[])[]): FaceCluster[] {
  const clusters: FaceCluster[] = [];
  for (const box of facesOfFrames.flat()) {
    if (box[3] - box[1] >= TALLEST) continue;
    const known = clusters.find((cluster) => boxIoU(cluster.box, box) >= 0.3);
    if (known) known.support++;
    else clusters.push({ box, support: 1 });
  }
  return clusters.sort((a, b) => b.support - a.support || heightOf(a) - heightOf(b));
}

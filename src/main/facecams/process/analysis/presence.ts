import { boxIoU, containment } from '../../../../shared/facecams/overlap.ts';
import type { CamCandidate } from '../boxed/cam-candidate.ts';
import { faceInFrame } from '../boxed/candidates.ts';
import { holdsPoint } from '../faces/face-finder.ts';
import type { Box } from '../frames/frame.ts';
import { f32 } from '../numbers/rounding.ts';
import type { AnalysisConfig } from '../rules/analysis-config.ts';
import { sideStrengthInWindow } from '../window/sides.ts';
import type { CamCluster } from './clusters.ts';
import type { WindowView } from './view-window.ts';

/** A cam, and the places of the windows in which it shows. */
export interface PresentCam extends CamCandidate {
  readonly presentIn: ReadonlySet<number>;
}

const strengths = (views: readonly WindowView[], box: Box) =>
  views.map(({ maps }) => sideStrengthInWindow(maps.sums, box));

/** A framed cam also shows in windows that missed it, if its frame is drawn there about as well. */
export function withPresence(
  cluster: CamCluster,
  views: readonly WindowView[],
  { present_side_ratio }: AnalysisConfig,
): PresentCam {
  const { at, ...cam } = cluster;
  if (cam.kind === 'greenscreen') return { ...cam, presentIn: new Set(views.keys()) };
  const sides = strengths(views, cam.box);
  const weakest = Math.min(...[...at].map((place) => sides[place]));
  const least = f32(present_side_ratio * weakest);
  const shows = (place: number) => at.has(place) || weakest === 0 || sides[place] >= least;
  return { ...cam, presentIn: new Set([...views.keys()].filter(shows)) };
}

/** Cams that the streamer had before, where they are framed here too and hold a face. */
export function knownCams(views: readonly WindowView[], config: AnalysisConfig): PresentCam[] {
  return config.priors.flatMap(({ box, kind }) => {
    if (kind !== 'boxed') return [];
    const sides = strengths(views, box);
    const shows = (place: number) =>
      sides[place] >= f32(config.prior_sm) && holdsLargeFace(box, views[place].faces, config);
    const presentIn = new Set([...views.keys()].filter(shows));
    return presentIn.size > 0 ? [{ box, kind, score: Math.max(...sides), detail: {}, presentIn }] : [];
  });
}

const rounded = (box: Box): Box => [f32(box[0]), f32(box[1]), f32(box[2]), f32(box[3])];

export const holdsFaceMiddle = (box: Box, face: Box): boolean => {
  const { cx, cy } = faceInFrame(face);
  return holdsPoint(rounded(box), cx, cy);
};

export const holdsLargeFace = (box: Box, faces: readonly Box[], { face_min_area }: AnalysisConfig): boolean =>
  faces.some((face) => faceInFrame(face).area >= f32(face_min_area) && holdsFaceMiddle(box, face));

/** Whether a cam lies over one of the listed ones. */
export const overlapsAny = (
  { box }: { readonly box: Box },
  cams: readonly CamCandidate[],
  { nms_iou, nms_contain }: AnalysisConfig,
): boolean => cams.some((other) => boxIoU(box, other.box) >= nms_iou || containment(box, other.box) >= nms_contain);

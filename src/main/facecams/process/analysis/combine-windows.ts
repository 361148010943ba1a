import { containment } from '../../../../shared/facecams/overlap.ts';
import type { CamCandidate } from '../boxed/cam-candidate.ts';
import { holdsPoint } from '../faces/face-finder.ts';
import type { Box } from '../frames/frame.ts';
import { roundHalfEvenTo } from '../numbers/rounding.ts';
import type { AnalysisConfig } from '../rules/analysis-config.ts';
import { type CamCluster, clusterCams, isSameCam } from './clusters.ts';
import { holdsFaceMiddle, holdsLargeFace, knownCams, type PresentCam, withPresence } from './presence.ts';
import type { WindowView } from './view-window.ts';

/** What the windows of a video agree on. */
export interface FoundInWindows {
  /** In the order in which they rank among equals. */
  readonly kept: readonly PresentCam[];
  /** Seen in too few windows, but rated highly. */
  readonly lone: readonly PresentCam[];
  /** Cams of earlier videos. */
  readonly known: readonly PresentCam[];
}

export const leastSupport = (views: readonly unknown[], { min_support }: AnalysisConfig) =>
  Math.min(min_support, views.length);

export function combineWindows(views: readonly WindowView[], config: AnalysisConfig): FoundInWindows {
  const least = leastSupport(views, config);
  const clustersOf = (camsOf: (view: WindowView) => readonly CamCandidate[]) =>
    clusterCams(views.map(camsOf), config.cluster_rep);
  const isSupported = ({ at }: CamCluster) => at.size >= least;
  const isNewTo =
    (...taken: readonly CamCluster[][]) =>
    (cam: CamCluster) =>
      !taken.flat().some((other) => isSameCam(cam, other));

  const cohorts = new Set(views.flatMap((view) => cohortKeys(view, config)));
  const allMain = clustersOf(({ cams }) => cams);
  const allRelaxed = clustersOf(({ relaxed }) => relaxed);
  const main = allMain.filter(isSupported);
  const relaxed = allRelaxed.filter((cam) => isSupported(cam) || cohorts.has(boxKey(cam.box))).filter(isNewTo(main));
  const extra = clustersOf((view) => view.extra)
    .filter(isSupported)
    .filter(isNewTo(main, relaxed));
  const grids = clustersOf((view) => view.grids)
    .filter(isSupported)
    .filter(({ box }) => ![...main, ...relaxed, ...extra].some((other) => containment(box, other.box) >= 0.5));

  const lone: CamCluster[] = [];
  const { support1_ml } = config;
  for (const cam of [...allMain, ...(config.support1_pool === 'strict' ? [] : allRelaxed)]) {
    if (support1_ml === null || isSupported(cam) || (cam.detail.ml ?? -Infinity) < support1_ml) continue;
    if (isNewTo(main, relaxed, extra, grids, lone)(cam)) lone.push(cam);
  }

  const anyFaces = views.some(({ faces }) => faces.length > 0);
  const showsFace = ({ box }: CamCluster) => !anyFaces || views.some(({ faces }) => holdsLargeFace(box, faces, config));
  const styled = [...main, ...relaxed].filter(
    ({ kind, detail }) => kind === 'boxed' && (detail.act === undefined || detail.act <= config.gs_style_act),
  );
  const people = extra.filter((cam) => !isPersonInBox(cam, styled)).filter(showsFace);
  const certain = main.filter((cam) => cam.kind === 'boxed' || showsFace(cam));

  const present = (cam: CamCluster) => withPresence(cam, views, config);
  const [walledMain, walledRelaxed, walledGrids] = evenWall([certain, relaxed, grids], grids, config);
  return {
    kept: [...walledMain, ...walledRelaxed, ...people, ...walledGrids].map(present),
    lone: lone.map(present),
    known: knownCams(views, config),
  };
}

/** Names a box that several windows may have found. */
const boxKey = (box: Box) => box.map((edge) => roundHalfEvenTo(edge, 4)).join();

/** Several cams of one size, each with a face, vouch for each other: each stays even if one window alone saw it. */
function cohortKeys({ faces, relaxed }: WindowView, config: AnalysisConfig): string[] {
  const { grid_cohort_min: least, grid_cohort_tol: tolerance } = config;
  if (least === 0 || faces.length === 0 || relaxed.length < least) return [];
  const pool = relaxed
    .filter(({ box }) => faces.some((face) => holdsFaceMiddle(box, face)))
    .map(({ box }) => ({ box, w: box[2] - box[0], h: box[3] - box[1] }));
  return pool
    .filter(({ w, h }) => {
      const alike = pool.filter((o) => Math.abs(o.w - w) <= tolerance * w && Math.abs(o.h - h) <= tolerance * h);
      return alike.length >= least;
    })
    .map(({ box }) => boxKey(box));
}

/** A box grown around a face that is in a cam already. */
function isPersonInBox({ box: [x0, y0, x1, y1], detail }: CamCluster, cams: readonly CamCluster[]): boolean {
  const head = y0 + 0.25 * (y1 - y0);
  return detail.face_grown === true && cams.some(({ box }) => holdsPoint(box, (x0 + x1) / 2, head));
}

/** In a wall of cams all cells get the usual size, but for boxes that span several of them. */
function evenWall(
  groups: readonly CamCluster[][],
  grids: readonly CamCluster[],
  { wall_min_cams }: AnalysisConfig,
): readonly (readonly CamCluster[])[] {
  const boxed = groups.flat().filter(({ kind }) => kind === 'boxed');
  if (grids.length === 0 || boxed.length <= wall_min_cams) return groups;
  const spans = ({ box }: CamCluster) => grids.filter((cell) => containment(box, cell.box) >= 0.5).length >= 2;
  const cells = boxed.filter((cam) => !spans(cam));
  const usual = (sizes: number[]) => sizes.sort((a, b) => a - b)[Math.floor(sizes.length / 2)];
  const w = usual(cells.map(({ box }) => box[2] - box[0]));
  const h = usual(cells.map(({ box }) => box[3] - box[1]));
  const even = (cam: CamCluster): CamCluster => {
    if (!cells.includes(cam)) return cam;
    const [cx, cy] = [(cam.box[0] + cam.box[2]) / 2, (cam.box[1] + cam.box[3]) / 2];
    const box: Box = [
      Math.max(0, cx - w / 2),
      Math.max(0, cy - h / 2),
      Math.min(1, cx + w / 2),
      Math.min(1, cy + h / 2),
    ];
    return { ...cam, box };
  };
  return groups.map((group) => group.map(even));
}

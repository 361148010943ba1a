import { boxIoU } from '../../../../shared/facecams/overlap.ts';
import { boxedCams } from '../boxed/boxed-cams.ts';
import { byScore, type CamCandidate } from '../boxed/cam-candidate.ts';
import { mlScore } from '../boxed/rescorer.ts';
import { suppressOverlaps } from '../boxed/suppress-overlaps.ts';
import { holdsPoint, type MarkedFace } from '../faces/face-finder.ts';
import type { MomentFrame } from '../following/hints.ts';
import { FRAME_HEIGHT, FRAME_WIDTH } from '../frames/frame.ts';
import { frameLayout } from '../layouts/frame-layout.ts';
import { type AnalysisConfig, portraitCams } from '../rules/analysis-config.ts';
import { clusterCams, isSameCam } from './clusters.ts';
import { type FoundInWindows, leastSupport } from './combine-windows.ts';
import { overlapsAny, type PresentCam, withPresence } from './presence.ts';
import type { WindowView } from './view-window.ts';

const plain = ({ presentIn: _, ...cam }: PresentCam): CamCandidate => cam;
const presentAt = (cams: readonly PresentCam[], place: number) =>
  cams.filter(({ presentIn }) => presentIn.has(place)).map(plain);

/** The cams that show at the moment of one window, and how its frame is laid out. */
export function momentFrame(
  view: WindowView,
  place: number,
  found: FoundInWindows,
  config: AnalysisConfig,
): MomentFrame {
  const { nms_iou, nms_contain } = config;
  const listed = suppressOverlaps(presentAt(found.kept, place).sort(byScore), nms_iou, nms_contain);
  for (const cam of presentAt(found.lone, place).sort(byScore)) {
    if (!overlapsAny(cam, listed, config)) listed.push(cam);
  }
  for (const known of presentAt(found.known, place).sort(byScore)) {
    const near = config.prior_snap ? listed.findIndex((cam) => isNearly(cam, known, config)) : -1;
    if (near >= 0) listed[near] = { ...listed[near], box: known.box };
    else if (!overlapsAny(known, listed, config)) listed.push(known);
  }
  const rated = listed.filter((cam) => staysIn(cam, config)).map(ratedByModel);
  const cams = config.id_rank_boost !== 0 && view.marked.length > 0 ? ownFirst(rated, view.marked, config) : rated;
  return laidOut(view, cams, config);
}

const isNearly = (cam: CamCandidate, known: CamCandidate, { prior_snap_lo, prior_snap_hi }: AnalysisConfig) => {
  const alike = cam.kind === known.kind ? boxIoU(cam.box, known.box) : 0;
  return alike >= prior_snap_lo && alike < prior_snap_hi;
};

function staysIn({ kind, detail, score }: CamCandidate, config: AnalysisConfig): boolean {
  const { greenscreen, gs_min_evidence, ml_veto } = config;
  if (kind === 'boxed') return ml_veto === null || detail.ml === undefined || detail.ml >= ml_veto;
  return greenscreen && (gs_min_evidence === null || (detail.face_area ?? score - 1) >= gs_min_evidence);
}

const ratedByModel = (cam: CamCandidate): CamCandidate =>
  cam.kind === 'boxed' && cam.detail.ml !== undefined ? { ...cam, score: mlScore(cam.detail.ml) } : cam;

/** The cam with the streamer's own face comes before a guest's. */
function ownFirst(
  cams: readonly CamCandidate[],
  marked: readonly MarkedFace[],
  { id_bar, id_rank_boost }: AnalysisConfig,
): CamCandidate[] {
  const likeness = ({ box, kind }: CamCandidate) => {
    const inside = marked.filter(({ box: [x0, y0, x1, y1] }) => holdsPoint(box, (x0 + x1) / 2, (y0 + y1) / 2));
    return kind === 'boxed' ? Math.max(0, ...inside.map(({ similarity }) => similarity)) : -1;
  };
  return cams
    .map((cam) => (likeness(cam) >= id_bar ? { ...cam, score: cam.score + id_rank_boost } : cam))
    .sort(byScore);
}

function laidOut(view: WindowView, cams: readonly CamCandidate[], config: AnalysisConfig): MomentFrame {
  const layout = frameLayout(view.maps, cams, config, view.faces);
  const dropsPeople = layout === 'fullframe' && config.ff_suppress_gs;
  return { layout, cams: dropsPeople ? cams.filter(({ kind }) => kind !== 'greenscreen') : cams };
}

/** Adds cams that are higher than wide, where nothing else was found. */
export function withPortraitCams(
  frames: readonly MomentFrame[],
  mainPlaces: readonly number[],
  views: readonly WindowView[],
  found: FoundInWindows,
  config: AnalysisConfig,
): readonly MomentFrame[] {
  const { portrait_pass, portrait_when, min_ar } = config;
  const anyBoxed = frames.some(({ cams }) => cams.some(({ kind }) => kind === 'boxed'));
  if (portrait_pass === null || (portrait_when === 'empty' && anyBoxed)) return frames;
  const isPortrait = ({ box: [x0, y0, x1, y1] }: CamCandidate) =>
    y1 > y0 && (((x1 - x0) / (y1 - y0)) * FRAME_WIDTH) / FRAME_HEIGHT < min_ar;
  const rules = portraitCams(config, portrait_pass);
  const taken = [...found.kept, ...found.lone];
  const portraits = clusterCams(
    views.map(({ search }) => boxedCams(search, rules).filter(isPortrait)),
    config.cluster_rep,
  )
    .filter(({ at }) => at.size >= leastSupport(views, config))
    .filter((cam) => !taken.some((other) => isSameCam(cam, other)))
    .map((cam) => withPresence(cam, views, config));
  if (portraits.length === 0) return frames;
  return frames.map((frame, moment) => {
    const place = mainPlaces[moment];
    const cams = [...frame.cams];
    for (const cam of presentAt(portraits, place).sort(byScore)) {
      if (!overlapsAny(cam, cams, config)) cams.push(ratedByModel(cam));
    }
    if (cams.length === frame.cams.length) return frame;
    return { layout: frameLayout(views[place].maps, cams, config, views[place].faces), cams };
  });
}

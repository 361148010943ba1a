/*
 * Picks cams out of a window's candidate boxes and scores them. Cheap tests on the stored side
 * strengths come first, and only boxes that pass are measured; then either the rules or the model
 * as a gate accept them. Accepted boxes get a score, are sorted best first and thinned where they
 * overlap. One search can be run under several configs: its measures are kept by candidate, so a
 * later pass reuses what an earlier one worked out.
 */
import { clamp } from '../../../../shared/clamp.ts';
import { FRAME_HEIGHT, FRAME_WIDTH } from '../frames/frame.ts';
import { f32, roundHalfEvenTo } from '../numbers/rounding.ts';
import type { AnalysisConfig } from '../rules/analysis-config.ts';
import { boxSum } from '../window/integral.ts';
import { byScore, type CamCandidate } from './cam-candidate.ts';
import type { Candidates } from './candidates.ts';
import { contOf, type Measures, marginOf, measure, sideBest3, touchedEdges } from './measures.ts';
import type { Rescorer } from './rescorer.ts';
import { suppressOverlaps } from './suppress-overlaps.ts';

/** Looks for framed cams among a window's candidates, under one set of rules after another. */
export interface BoxedSearch {
  readonly found: Candidates;
  /**
   * With null the rules decide alone, even if the config names the model as gate.
   */
  readonly rescorer: Rescorer | null;
  /** By candidate, from the first pass that needed it on. */
  readonly measured: Map<number, Measures>;
}

export const boxedSearch = (found: Candidates, rescorer: Rescorer | null): BoxedSearch => ({
  found,
  rescorer,
  measured: new Map(),
});

/**
 * Sorting comes before the overlap step, and the cut to max_cams after it, so that boxes dropped
 * as overlapping don't use up places.
 */
export function boxedCams(search: BoxedSearch, config: AnalysisConfig): CamCandidate[] {
  const { nms_iou, nms_contain, nms_contain_first, max_cams } = config;
  const cams = acceptedCams(search, config).sort(byScore);
  return suppressOverlaps(cams, nms_iou, nms_contain, nms_contain_first).slice(0, max_cams);
}

/** Every box that the rules accept, however many lie over each other. */
export function acceptedCams(search: BoxedSearch, config: AnalysisConfig): CamCandidate[] {
  const { accepted, rated } = acceptedBoxes(search, config);
  const { found, rescorer } = search;
  // Here a face of any size counts for anyFace, while a box's own hasFace needs one of at least
  // face_min_area.
  return accepted.map((measures) =>
    camOf(measures, found.faces.length > 0, rated && rescorer ? marginOf(found, measures, config, rescorer) : null),
  );
}

/** The boxes that the rules accept, in candidate order, and whether the model rates them. */
export function acceptedBoxes(search: BoxedSearch, config: AnalysisConfig): { accepted: Measures[]; rated: boolean } {
  const { found, rescorer } = search;
  const model = config.rescore ? rescorer : null;
  const gate = model && config.rescore_mode === 'gate' ? model : null;
  const anyFace = found.faces.length > 0;
  const accepted: Measures[] = [];
  // Turns true once a box passes the main rule, even if a later rule refuses it. If only rescued
  // boxes were accepted, the model isn't asked and they carry no rating.
  let passedMain = false;
  for (let i = 0; i < found.count; i++) {
    // Reads stored numbers only. It must stay ahead of measuresOf, which is too costly for
    // hundreds of thousands of candidates.
    if (!hasSides(found, i, config)) continue;
    const measures = measuresOf(search, i);
    // splitCov is -Infinity when no line runs through the box, so such a box passes.
    if (!hasShape(measures, config) || measures.splitCov >= config.split_cov) continue;
    const passes = passesMainRule(measures, config);
    passedMain ||= passes;
    // As a gate the model takes the place of the face rescue, the skin veto and the edge and still
    // line rules; the main rule still has to pass first.
    if (gate) {
      if (passes && marginOf(found, measures, config, gate) >= config.rescore_thr) accepted.push(measures);
      continue;
    }
    if (!passes && !(anyFace && config.face_rescue && isRescuedByFace(measures, config))) continue;
    const { hasFace, skinFrac } = measures;
    // When the window has a face somewhere, much skin in a box without a large enough face counts
    // against it.
    if (anyFace && config.noface_veto && !hasFace && skinFrac >= config.veto_skin) continue;
    if (config.edge_touch && !mayLieThere(found, measures, config)) continue;
    if (config.chrome_reject && hasStillLine(found, measures, config)) continue;
    accepted.push(measures);
  }
  return { accepted, rated: model !== null && passedMain };
}

/**
 * Returns the kept object itself, not a copy: contOf and marginOf store their results in it for
 * later passes.
 */
function measuresOf({ found, measured }: BoxedSearch, i: number): Measures {
  let measures = measured.get(i);
  if (!measures) {
    measures = measure(found, i);
    measured.set(i, measures);
  }
  return measures;
}

/**
 * The third way in forgives one weak side: strengths 1, 1, 0.9 and 0.1 have a mean of 0.75, but
 * their best three reach 0.967. A side_best3 above 1 turns it off.
 */
const hasSides = (found: Candidates, i: number, { side_mean, face_side_mean, side_best3 }: AnalysisConfig): boolean =>
  found.sideMean[i] >= side_mean ||
  (found.hasFace[i] === 1 && found.sideMean[i] >= face_side_mean) ||
  (side_best3 <= 1 && sideBest3(found, i) >= side_best3);

function hasShape({ box: [x0, y0, x1, y1], sideMean }: Measures, config: AnalysisConfig): boolean {
  // Rounded to 32 bits like the ratio in placesOf, so that both compare alike at the limits.
  const ratio = f32((x1 - x0) / Math.max(y1 - y0, f32(1e-6)));
  return ratio >= f32(config.min_ar) || (ratio >= f32(config.min_ar_portrait) && sideMean >= config.portrait_side_mean);
}

/** Well framed, alive inside and still along its sides, with some skin. */
function passesMainRule(measures: Measures, config: AnalysisConfig): boolean {
  const { hasFace, skinFrac, skinAct, liveRatio } = measures;
  return (
    measures.sideMin >= config.side_min &&
    measures.inAct >= config.min_activity &&
    (skinFrac >= config.min_skin || (config.skin_face_waive && hasFace)) &&
    skinFrac <= config.max_skin &&
    (skinAct >= config.min_skin_activity || (hasFace && skinAct >= config.face_skin_act)) &&
    measures.nDrawn >= config.min_drawn_sides &&
    measures.borderAct <= config.max_border_activity &&
    (liveRatio >= config.min_live_ratio || (hasFace && liveRatio >= config.face_live_ratio))
  );
}

/**
 * Enough skin or enough movement will do here, and drawn sides, border activity and live ratio
 * aren't asked for.
 */
const isRescuedByFace = (measures: Measures, config: AnalysisConfig): boolean =>
  measures.hasFace &&
  measures.sideMean >= config.side_mean &&
  measures.sideMin >= config.face_rescue_side_min &&
  (measures.skinFrac >= config.min_skin || measures.inAct >= config.min_activity) &&
  measures.inAct >= config.face_rescue_min_act &&
  measures.skinFrac <= config.max_skin;

/** Cams touch the frame's edge; one with a face may also be part of a wall of cams. */
const mayLieThere = (found: Candidates, measures: Measures, config: AnalysisConfig): boolean =>
  touchedEdges(measures.box, config) > 0 ||
  (measures.hasFace && config.edge_face_ok && contOf(found, measures) >= config.grid_min_cont);

/** Whether a still line runs across the box low down, as the bars of a program's window do. */
function hasStillLine(
  { maps: { sums } }: Candidates,
  { box: [x0, y0, x1, y1] }: Measures,
  { chrome_zone, chrome_cov, chrome_max_act }: AnalysisConfig,
): boolean {
  const w = Math.max(x1 - x0, 1);
  // Stops short of the last five rows, which keeps the box's own bottom side from counting. With
  // chrome_zone 0.5, a box from row 0 to 180 is searched from 90 to 174.
  for (let y = Math.max(Math.trunc(y0 + chrome_zone * (y1 - y0)), 0); y < Math.trunc(y1 - 5); y++) {
    if (f32(f32(boxSum(sums.hedge, x0, y, x1, y + 1)) / w) < f32(chrome_cov)) continue;
    if (f32(f32(boxSum(sums.activity, x0, y, x1, y + 1)) / w) <= f32(chrome_max_act)) return true;
  }
  return false;
}

function camOf(measures: Measures, anyFace: boolean, margin: number | null): CamCandidate {
  const { sideMean, liveRatio, inAct, outAct, skinFrac, skinAct, hasFace } = measures;
  const [x0, y0, x1, y1] = measures.box;
  // The caps keep one strong trait from outweighing the rest: skin adds 0.8 at a share of 0.25 and
  // at most 1.2, from 0.375 on. The model's margin has no part in the score; it only goes into the
  // details, where withoutStretched reads it.
  const score =
    1.2 * sideMean +
    0.7 * clamp(Math.log(1 + liveRatio) / 2, 0, 1.5) +
    0.5 * clamp(inAct / Math.max(outAct, 0.001), 0, 2) +
    0.8 * clamp(skinFrac / 0.25, 0, 1.5) +
    0.5 * clamp(skinAct / 6, 0, 1.5) +
    (anyFace && hasFace ? 0.8 : 0);
  return {
    box: [x0 / FRAME_WIDTH, y0 / FRAME_HEIGHT, x1 / FRAME_WIDTH, y1 / FRAME_HEIGHT],
    kind: 'boxed',
    score,
    detail: {
      sides: roundHalfEvenTo(sideMean, 3),
      act: roundHalfEvenTo(inAct, 2),
      ...(margin !== null && Number.isFinite(margin) ? { ml: roundHalfEvenTo(margin, 3) } : {}),
    },
  };
}

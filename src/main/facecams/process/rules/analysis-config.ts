import type { Cam } from '../../../../shared/project/facecam.ts';

type KnownCam = Pick<Cam, 'box' | 'kind'>;

/**
 * What steers the search. Sizes and places are shares of the frame, activities are spreads of grey levels over a
 * window. A request may replace any of them by name.
 */
export interface AnalysisConfig {
  // The shape of a boxed candidate
  readonly min_w: number;
  readonly max_w: number;
  readonly min_h: number;
  readonly max_h: number;
  readonly min_area: number;
  readonly max_area: number;
  /** Width by height; below it a box is a portrait one. */
  readonly min_ar: number;
  readonly min_ar_portrait: number;
  readonly max_ar: number;
  readonly min_line_len: number;
  readonly max_lines: number;
  /** How close to the frame's edge counts as touching it. */
  readonly edge_margin: number;

  // What a boxed candidate must show. A side's strength is the share of it that is drawn.
  readonly side_min: number;
  readonly side_mean: number;
  readonly face_side_mean: number;
  readonly side_best3: number;
  readonly portrait_side_mean: number;
  readonly min_activity: number;
  readonly min_skin: number;
  readonly max_skin: number;
  readonly skin_face_waive: boolean;
  readonly min_skin_activity: number;
  readonly face_skin_act: number;
  readonly min_drawn_sides: number;
  readonly max_border_activity: number;
  readonly min_live_ratio: number;
  readonly face_live_ratio: number;
  /** A line through the box that covers this much of it makes it two boxes. */
  readonly split_cov: number;
  readonly edge_touch: boolean;
  readonly edge_face_ok: boolean;
  readonly grid_min_cont: number;
  readonly face_rescue: boolean;
  readonly face_rescue_side_min: number;
  readonly face_rescue_min_act: number;
  readonly face_min_area: number;
  readonly noface_veto: boolean;
  readonly veto_skin: number;
  /** A still line low in the box belongs to a program's window, not to a cam. */
  readonly chrome_reject: boolean;
  readonly chrome_zone: number;
  readonly chrome_cov: number;
  readonly chrome_max_act: number;
  readonly max_cams: number;
  readonly nms_iou: number;
  readonly nms_contain: number;
  readonly nms_contain_first: boolean;

  // The model that rates boxes: it ranks them later, or rejects them at once
  readonly rescore: boolean;
  readonly rescore_mode: 'rank' | 'gate';
  readonly rescore_thr: number;
  readonly ml_veto: number | null;

  // People cut out of their background
  readonly greenscreen: boolean;
  readonly gs_min_face: number;
  readonly gs_max_face: number;
  readonly gs_min_activity: number;
  readonly gs_min_box_area: number;
  readonly gs_max_box_area: number;
  readonly gs_stable_iou: number;
  readonly gs_bottom_reach: number;
  readonly gs_edge_margin: number;
  readonly gs_side_zone: number;
  readonly gs_grow_x: number;
  readonly gs_max_cams: number;
  readonly gs_any_edge: boolean;
  readonly gs_faces: boolean;
  readonly gs_face_min_area: number;
  readonly gs_min_evidence: number | null;
  readonly gs_style_act: number;

  // Walls of cams
  readonly grid_min_faces: number;
  readonly grid_pitch_fit: number;
  readonly grid_max_cells: number;
  readonly grid_min_border_support: number;
  readonly grid_min_face_cells: number;
  readonly grid_min_cell_act: number;
  readonly grid_min_cell_skin: number;
  readonly grid_min_occupancy: number;
  readonly grid_face_min_area: number;
  readonly wall_min_cams: number;
  readonly grid_cohort_min: number;
  readonly grid_cohort_tol: number;

  // The windows of a video, and what they must agree on
  readonly win_seconds: number;
  readonly win_fps: number;
  readonly extra_moments: number;
  readonly min_support: number;
  readonly support1_ml: number | null;
  readonly support1_pool: string;
  readonly present_side_ratio: number;
  readonly cluster_rep: string;
  readonly portrait_pass: number | null;
  readonly portrait_when: string;
  readonly ff_min_skin: number;
  readonly ff_min_act: number;
  readonly ff_face_area: number;
  readonly ff_suppress_gs: boolean;

  // What is known of the streamer
  readonly priors: readonly KnownCam[];
  readonly prior_sm: number;
  readonly prior_snap: boolean;
  readonly prior_snap_lo: number;
  readonly prior_snap_hi: number;
  readonly id_refs: readonly (readonly number[])[] | null;
  readonly id_bar: number;
  readonly id_face_evidence: boolean;
  readonly id_rank_boost: number;
  readonly id_add_thr: number | null;

  // Following cams through the video
  readonly track_step: number;
  readonly track_smooth: number;
  readonly track_ratio: number;
  readonly max_layout_changes: number;
}

export const ANALYSIS_DEFAULTS: AnalysisConfig = {
  min_w: 0.09,
  max_w: 0.6,
  min_h: 0.12,
  max_h: 0.7,
  min_area: 0.012,
  max_area: 0.35,
  min_ar: 1,
  min_ar_portrait: 0.55,
  max_ar: 1.96,
  min_line_len: 0.05,
  max_lines: 40,
  edge_margin: 0.02,

  side_min: 0.3,
  side_mean: 0.88,
  face_side_mean: 0.8,
  side_best3: 1.01,
  portrait_side_mean: 1.01,
  min_activity: 1.2,
  min_skin: 0.015,
  max_skin: 0.8,
  skin_face_waive: false,
  min_skin_activity: 1.5,
  face_skin_act: 1,
  min_drawn_sides: 1,
  max_border_activity: 5,
  min_live_ratio: 1.6,
  face_live_ratio: 1.3,
  split_cov: 0.85,
  edge_touch: true,
  edge_face_ok: false,
  grid_min_cont: 1,
  face_rescue: true,
  face_rescue_side_min: 0.15,
  face_rescue_min_act: 2,
  face_min_area: 0.001,
  noface_veto: true,
  veto_skin: 0.1,
  chrome_reject: true,
  chrome_zone: 0.7,
  chrome_cov: 0.8,
  chrome_max_act: 5,
  max_cams: 6,
  nms_iou: 0.3,
  nms_contain: 0.45,
  nms_contain_first: true,

  rescore: true,
  rescore_mode: 'rank',
  rescore_thr: 1,
  ml_veto: -1,

  greenscreen: true,
  gs_min_face: 0.0018,
  gs_max_face: 0.12,
  gs_min_activity: 4,
  gs_min_box_area: 0.016,
  gs_max_box_area: 0.26,
  gs_stable_iou: 0.4,
  gs_bottom_reach: 0.86,
  gs_edge_margin: 0.06,
  gs_side_zone: 0.35,
  gs_grow_x: 0.55,
  gs_max_cams: 3,
  gs_any_edge: false,
  gs_faces: false,
  gs_face_min_area: 0.008,
  gs_min_evidence: 0.025,
  gs_style_act: 15,

  grid_min_faces: 6,
  grid_pitch_fit: 0.6,
  grid_max_cells: 30,
  grid_min_border_support: 0.5,
  grid_min_face_cells: 0.5,
  grid_min_cell_act: 1.2,
  grid_min_cell_skin: 0.08,
  grid_min_occupancy: 0.5,
  grid_face_min_area: 0.001,
  wall_min_cams: 6,
  grid_cohort_min: 4,
  grid_cohort_tol: 0.1,

  win_seconds: 1.5,
  win_fps: 8,
  extra_moments: 1,
  min_support: 2,
  support1_ml: 0,
  support1_pool: 'strict',
  present_side_ratio: 0.7,
  cluster_rep: 'border',
  portrait_pass: 0.85,
  portrait_when: 'empty',
  ff_min_skin: 0.045,
  ff_min_act: 3,
  ff_face_area: 0.03,
  ff_suppress_gs: true,

  priors: [],
  prior_sm: 0.75,
  prior_snap: true,
  prior_snap_lo: 0.2,
  prior_snap_hi: 0.6,
  id_refs: null,
  id_bar: 0.363,
  id_face_evidence: false,
  id_rank_boost: 2,
  id_add_thr: null,

  track_step: 1,
  track_smooth: 1.5,
  track_ratio: 0.75,
  max_layout_changes: 3,
};

export const analysisConfig = (own: Partial<AnalysisConfig>): AnalysisConfig => ({ ...ANALYSIS_DEFAULTS, ...own });

/** For boxes that the model has to judge: the rules only leave out what can't be a cam. */
const RELAXED_THRESHOLDS: Partial<AnalysisConfig> = {
  side_mean: 0.45,
  face_side_mean: 0.45,
  side_min: 0.15,
  min_activity: 0.3,
  min_skin: 0,
  max_skin: 0.97,
  min_skin_activity: 0,
  face_skin_act: 0,
  min_live_ratio: 0.8,
  face_live_ratio: 0.8,
  max_border_activity: 60,
  split_cov: 0.95,
  min_drawn_sides: 1,
};

/** When nothing certain was found: what a guess must reach. */
export const GUESS_LIMITS = { candidateMl: -3, minSupport: 2, minMl: 0, faceSupport: 2 } as const;
/** From this overlap on, two boxes are one cam. */
export const SAME_CAM_IOU = 0.6;

export const relaxedGreenscreen = (config: AnalysisConfig): AnalysisConfig => ({
  ...config,
  gs_any_edge: true,
  gs_max_face: 0.35,
  gs_stable_iou: 0.3,
  gs_faces: true,
});

/** Also takes cams clear of the frame's edges, if they hold a face. */
export const awayFromEdges = (config: AnalysisConfig): AnalysisConfig => ({
  ...config,
  face_side_mean: 0.65,
  edge_face_ok: true,
  max_cams: 30,
});

export const portraitCams = (config: AnalysisConfig, sideMean: number): AnalysisConfig => ({
  ...config,
  portrait_side_mean: sideMean,
});

export const aroundKnownFaces = (config: AnalysisConfig, threshold: number): AnalysisConfig => ({
  ...config,
  ...RELAXED_THRESHOLDS,
  rescore_mode: 'gate',
  rescore_thr: threshold,
  max_cams: 30,
});

export const guessedCams = (config: AnalysisConfig): AnalysisConfig => ({
  ...config,
  ...RELAXED_THRESHOLDS,
  rescore_mode: 'gate',
  rescore_thr: GUESS_LIMITS.candidateMl,
  max_cams: 5,
});

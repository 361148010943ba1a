/*
 * Runs the search for framed cams on drawn windows and compares the boxes that come out, in
 * pixels. Most tests take the whole path of candidates, rules, optional model and overlap removal,
 * with handmade models whose ratings are known in advance. The last two call the model reader and
 * the overlap step directly.
 */
import { expect, test } from 'vitest';
import { type Box, FRAME_HEIGHT, FRAME_WIDTH, type PixelBox } from '../frames/frame.ts';
import { ANALYSIS_DEFAULTS, awayFromEdges, guessedCams } from '../rules/analysis-config.ts';
import { faceIn, windowWith } from '../window/drawn-window.ts';
import { boxedCams, boxedSearch } from './boxed-cams.ts';
import type { CamCandidate } from './cam-candidate.ts';
import { findCandidates } from './candidates.ts';
import { RESCORE_FEATURES, type Rescorer, readRescorer } from './rescorer.ts';
import { withoutStretched } from './stretched-cams.ts';
import { suppressOverlaps } from './suppress-overlaps.ts';

const pixelsOf = ({ box: [x0, y0, x1, y1] }: CamCandidate) =>
  [x0 * FRAME_WIDTH, y0 * FRAME_HEIGHT, x1 * FRAME_WIDTH, y1 * FRAME_HEIGHT].map(Math.round);

const corner: PixelBox = [720, 0, 960, 180];
const middle: PixelBox = [300, 150, 540, 330];
/**
 * Without a rescorer the rules decide alone, even under a config that asks for the model.
 */
const found = (cams: PixelBox[], faces: PixelBox[], config = ANALYSIS_DEFAULTS, rescorer: Rescorer | null = null) =>
  boxedCams(boxedSearch(findCandidates(windowWith(...cams), faces.map(faceIn), config), rescorer), config);

test('a framed picture at the edge is a cam, with or without a face; one clear of the edges is none', () => {
  // The frame's last column is 959.
  const box = [720, 0, 959, 180];
  expect(found([corner, middle], []).map(pixelsOf)).toEqual([box]);
  expect(found([corner, middle], [corner]).map(pixelsOf)).toEqual([box]);
  expect(found([middle], [middle], awayFromEdges(ANALYSIS_DEFAULTS))).toEqual([]);
});

test('the model judges what the loose rules let through', () => {
  // With no trees the margin is init_raw itself, the same for every box.
  const always = (margin: number): Rescorer => ({ trees: [], init_raw: margin, lr: 1, features: RESCORE_FEATURES });
  const guesses = found([middle], [middle], guessedCams(ANALYSIS_DEFAULTS), always(-3));
  expect(guesses.map(pixelsOf)).toContainEqual([...middle]);
  expect(guesses[0]?.detail.ml).toBe(-3);
  // A margin of -3 passes the gate and -3.01 doesn't, which pins rescore_thr of these rules to
  // within a hundredth.
  expect(found([middle], [middle], guessedCams(ANALYSIS_DEFAULTS), always(-3.01))).toEqual([]);
});

test('a box from a floating cam to the corner gives way to the cam, one in the corner does not', () => {
  /** Rates boxes clear of the edges with 2, and others as told. */
  const rating = (atEdge: number): Rescorer => {
    const edges = RESCORE_FEATURES.indexOf('edges');
    // Node 0 asks whether edges <= 0: a box that touches none goes left to the leaf worth 2,
    // others go right to atEdge.
    const tree = { feature: [edges, -1, -1], threshold: [0, 0, 0], left: [1, 0, 0], right: [2, 0, 0] };
    return { trees: [{ ...tree, value: [0, 2, atEdge] }], init_raw: 0, lr: 1, features: RESCORE_FEATURES };
  };
  const stretched: PixelBox = [0, 300, 320, 540];
  const floating: PixelBox = [100, 300, 320, 476];
  const maps = windowWith(stretched, floating);
  const shown = (atEdge: number) => {
    const search = boxedSearch(findCandidates(maps, [faceIn(floating)], ANALYSIS_DEFAULTS), rating(atEdge));
    return withoutStretched(search, boxedCams(search, ANALYSIS_DEFAULTS), ANALYSIS_DEFAULTS).map(pixelsOf);
  };
  // The inner box must be rated at least 1 higher: 2 >= 0.9 + 1 holds, but 2 >= 1.1 + 1 below
  // fails.
  expect(shown(0.9)).toEqual([[...floating]]);
  expect(shown(1.1)).toEqual([[0, 300, 320, 539]]);
});

test('a model with other features, or in another order, is refused', () => {
  const model = { trees: [], init_raw: 0, lr: 0.1, features: RESCORE_FEATURES };
  expect(readRescorer(model)).toEqual(model);
  // Object(null) has no fields, so null ends in the same error as a malformed model.
  for (const wrong of [null, { ...model, features: RESCORE_FEATURES.toReversed() }, { ...model, trees: {} }]) {
    expect(() => readRescorer(wrong)).toThrow('facecam re-scorer: unexpected model file');
  }
});

test('of one cam inside another the better framed one stays, and the cells of a wall stay beside it', () => {
  const cam = (box: Box, sides: number, grid?: string): CamCandidate => ({
    ...{ box, kind: 'boxed', score: 1, detail: { sides, ...(grid && { grid }) } },
  });
  const large = cam([0, 0, 0.5, 0.5], 0.8);
  const small = cam([0, 0, 0.3, 0.3], 0.9);
  // The scores are equal, so the sides decide, 0.9 against 0.8; the swapped order must not matter.
  expect(suppressOverlaps([large, small], 0.3, 0.45)).toEqual([small]);
  expect(suppressOverlaps([small, large], 0.3, 0.45)).toEqual([small]);
  const cell = cam([0, 0, 0.3, 0.3], 0, '4x3');
  expect(suppressOverlaps([large, cell], 0.3, 0.45)).toEqual([large, cell]);
});

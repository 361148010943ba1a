import { boxedCams } from '../boxed/boxed-cams.ts';
import { faceInFrame } from '../boxed/candidates.ts';
import { holdsPoint } from '../faces/face-finder.ts';
import type { Box } from '../frames/frame.ts';
import { faceClusters } from '../layouts/face-clusters.ts';
import { f32 } from '../numbers/rounding.ts';
import { type AnalysisConfig, GUESS_LIMITS, guessedCams } from '../rules/analysis-config.ts';
import { clusterCams } from './clusters.ts';
import type { WindowView } from './view-window.ts';

/** A box that the model rates, and in how many windows it was found. */
export interface Guess {
  readonly box: Box;
  readonly ml: number;
  readonly support: number;
}

export const bySupport = (one: Guess, other: Guess) => other.support - one.support || other.ml - one.ml;

/** The likeliest boxes when no rule found a cam, best first. */
export function guessCams(views: readonly WindowView[], config: AnalysisConfig): Guess[] {
  const rules = guessedCams(config);
  const clusters = clusterCams(
    views.map(({ search }) => boxedCams(search, rules)),
    config.cluster_rep,
  );
  const guesses = clusters
    .map(({ box, detail, at }) => ({ box, ml: detail.ml ?? -Infinity, support: at.size }))
    .sort(bySupport)
    .filter(({ support, ml }) => support >= GUESS_LIMITS.minSupport && ml >= GUESS_LIMITS.minMl);

  const isLarge = (face: Box) => faceInFrame(face).area >= f32(config.face_min_area);
  const steady = faceClusters(views.map(({ faces }) => faces.filter(isLarge))).filter(
    ({ support }) => support >= GUESS_LIMITS.faceSupport,
  );
  if (steady.length === 0) return guesses;
  return guesses.filter(({ box }) =>
    steady.some(({ box: [x0, y0, x1, y1] }) => holdsPoint(box, (x0 + x1) / 2, (y0 + y1) / 2)),
  );
}

import { clamp } from '../../../../shared/clamp.ts';

/** What the model looks at, in this order. */
export const RESCORE_FEATURES = [
  'side_mean',
  'side_min',
  'n_drawn',
  'in_act',
  'border_act',
  'live_ratio',
  'skin_frac',
  'skin_act',
  'split',
  'has_face',
  'cont',
  'w',
  'h',
  'area',
  'ar',
  'edges',
  'cx',
  'cy',
  'face_rel',
  'n_faces_in',
];

/** Lists by node, the root first; a leaf has a negative feature. */
export interface Tree {
  readonly feature: readonly number[];
  readonly threshold: readonly number[];
  readonly left: readonly number[];
  readonly right: readonly number[];
  readonly value: readonly number[];
}

/** Boosted trees that rate how much a box is like a cam: above 0 it rather is one. */
export interface Rescorer {
  readonly trees: readonly Tree[];
  readonly init_raw: number;
  readonly lr: number;
  readonly features: readonly string[];
}

export function readRescorer(value: unknown): Rescorer {
  const { trees, init_raw, lr, features } = Object(value) as Partial<Record<keyof Rescorer, unknown>>;
  const isModel =
    Array.isArray(trees) &&
    typeof init_raw === 'number' &&
    typeof lr === 'number' &&
    Array.isArray(features) &&
    features.length === RESCORE_FEATURES.length &&
    features.every((name, place) => name === RESCORE_FEATURES[place]);
  if (!isModel) throw new Error('facecam re-scorer: unexpected model file');
  return { trees, init_raw, lr, features };
}

export function rescoreRaw({ trees, init_raw, lr }: Rescorer, features: Float32Array): number {
  let margin = init_raw;
  for (const { feature, threshold, left, right, value } of trees) {
    let node = 0;
    while (feature[node] >= 0) node = features[feature[node]] <= threshold[node] ? left[node] : right[node];
    margin += lr * value[node];
  }
  return margin;
}

/** A score from 1 to 5 that ranks beside those of the other cams. */
export const mlScore = (margin: number): number => 1 + 4 / (1 + Math.exp(-clamp(margin, -40, 40)));

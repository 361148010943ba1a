/*
 * Trains a row of small decision trees by gradient boosting, to score how likely a box is a cam.
 * boost first replaces each feature value by its place among a few cuts, so that splits are found
 * by adding up per place. growTree then fits one tree after another to the margins they share, and
 * each leaf moves the margins of its examples, so the order of the trees matters.
 */
import { RESCORE_FEATURES, type Rescorer, type Tree } from '../../src/main/facecams/process/boxed/rescorer.ts';

export interface Example {
  readonly features: readonly number[];
  readonly isCam: boolean;
  readonly weight: number;
}

const TREES = 50;
const DEPTH = 3;
const RATE = 0.15;
const CUTS = 32;
/** A branch needs this many examples, and this much weight on each side. */
const LEAST_EXAMPLES = 40;
/**
 * Compared with the sums of curve, not of plain weight: an undecided example of weight 1 counts
 * 0.5 * 0.5 = 0.25, so a side needs 20 of them.
 */
const LEAST_WEIGHT = 5;

/** Learns to tell cams from other boxes: each tree corrects what the trees before it got wrong. */
export function boost(examples: readonly Example[]): Rescorer {
  const cuts = RESCORE_FEATURES.map((_, feature) => cutsOf(examples.map(({ features }) => features[feature])));
  /** For each example and feature the number of cuts below its value. */
  const places = examples.map(({ features }) => features.map((value, feature) => placeIn(cuts[feature], value)));
  const total = examples.reduce((sum, { weight }) => sum + weight, 0);
  const cams = examples.reduce((sum, { weight, isCam }) => sum + (isCam ? weight : 0), 0);
  // The log odds of a cam by weight: 100 of 400 give ln(100 / 300), about -1.10. Both kinds must
  // be present, or this is not finite.
  const init_raw = Math.log(cams / (total - cams));
  const margins = new Float64Array(examples.length).fill(init_raw);
  const trees = Array.from({ length: TREES }, () => growTree(examples, cuts, places, margins));
  return { trees, init_raw, lr: RATE, features: RESCORE_FEATURES };
}

function cutsOf(values: readonly number[]): number[] {
  const distinct = [...new Set(values.filter(Number.isFinite))].sort((a, b) => a - b);
  // Cuts are spread over the distinct values, not over the examples: with 64 values the first cut
  // is at index 2 and the last at 62. With few values the same one is picked repeatedly, and the
  // set below drops the repeats.
  const cuts = Array.from({ length: CUTS - 1 }, (_, cut) => distinct[Math.floor((distinct.length * (cut + 1)) / CUTS)]);
  return [...new Set(cuts)];
}

function placeIn(cuts: readonly number[], value: number): number {
  let place = 0;
  // A value equal to a cut stays below it: with cuts 2 and 5, a 5 gets place 1. So place <= cut
  // means the same as value <= threshold. NaN compares as false and gets place 0.
  while (place < cuts.length && value > cuts[place]) place++;
  return place;
}

/** Adds the tree's part to the margins. */
function growTree(
  examples: readonly Example[],
  cuts: readonly (readonly number[])[],
  places: readonly (readonly number[])[],
  margins: Float64Array,
): Tree {
  const gradient = new Float64Array(examples.length);
  const curve = new Float64Array(examples.length);
  for (const [i, { isCam, weight }] of examples.entries()) {
    const likely = 1 / (1 + Math.exp(-margins[i]));
    // Slope and curvature of the log loss, taken once per tree: what its leaves change in the
    // margins reaches only the next tree.
    gradient[i] = weight * ((isCam ? 1 : 0) - likely);
    curve[i] = weight * likely * (1 - likely);
  }
  const tree = {
    feature: [] as number[],
    threshold: [] as number[],
    left: [] as number[],
    right: [] as number[],
    value: [] as number[],
  };

  function grow(members: readonly number[], depth: number): number {
    // A node's number is its index in all five lists. It is reserved before the children grow, so
    // the root is 0; a feature of -1 marks a leaf.
    const node = tree.feature.length;
    for (const list of Object.values(tree)) list.push(0);
    tree.feature[node] = -1;
    const pull = members.reduce((sum, i) => sum + gradient[i], 0);
    const mass = members.reduce((sum, i) => sum + curve[i], 0);
    const best = depth > 0 && members.length >= LEAST_EXAMPLES ? bestSplit(members, pull, mass) : undefined;
    if (!best) {
      // The added 1 holds back leaves with little evidence: a pull of 6 on a mass of 2 gives 2,
      // not 3. The value is stored without RATE, which goes out as lr, while the margins take it
      // scaled.
      const value = pull / (mass + 1);
      tree.value[node] = Math.round(value * 1e5) / 1e5;
      for (const i of members) margins[i] += RATE * value;
      return node;
    }
    const { feature, cut } = best;
    tree.feature[node] = feature;
    tree.threshold[node] = cuts[feature][cut];
    tree.left[node] = grow(
      members.filter((i) => places[i][feature] <= cut),
      depth - 1,
    );
    tree.right[node] = grow(
      members.filter((i) => places[i][feature] > cut),
      depth - 1,
    );
    return node;
  }

  function bestSplit(members: readonly number[], pull: number, mass: number) {
    let best: { feature: number; cut: number; gain: number } | undefined;
    for (const feature of cuts.keys()) {
      // One more than the cuts, for the values above the last cut.
      const pulls = new Float64Array(cuts[feature].length + 1);
      const masses = new Float64Array(cuts[feature].length + 1);
      for (const i of members) {
        pulls[places[i][feature]] += gradient[i];
        masses[places[i][feature]] += curve[i];
      }
      let [below, belowMass] = [0, 0];
      for (const cut of cuts[feature].keys()) {
        below += pulls[cut];
        belowMass += masses[cut];
        const above = pull - below;
        const aboveMass = mass - belowMass;
        if (belowMass < LEAST_WEIGHT || aboveMass < LEAST_WEIGHT) continue;
        // What the two sides explain beyond the whole: pulls of -6 and 12 on masses of 8 and 11
        // give 4 + 12 - 36 / 20 = 14.2.
        const gain = below ** 2 / (belowMass + 1) + above ** 2 / (aboveMass + 1) - pull ** 2 / (mass + 1);
        if (gain > (best?.gain ?? 1e-3)) best = { feature, cut, gain };
      }
    }
    return best;
  }

  grow([...examples.keys()], DEPTH);
  return tree;
}

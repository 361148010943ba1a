import { FRAME_PIXELS, type Frame } from '../frames/frame.ts';
import { f32, roundHalfEven } from '../numbers/rounding.ts';
import { gradientReader, ONE_WAY } from './gradients.ts';
import { type Integral, integralOf, integralOfMask } from './integral.ts';
import { morph, type OpenCv, withMats } from './opencv.ts';
import { skinMap } from './skin.ts';

/** What stays put and what moves in the frames around a moment. Masks hold 0 or 1 for each pixel. */
export interface WindowMaps {
  /** How much each pixel's grey level varies. */
  readonly activity: Float32Array;
  /** Edges that persist, upright and level. */
  readonly vedge: Uint8Array;
  readonly hedge: Uint8Array;
  readonly skin: Uint8Array;
  readonly sums: WindowSums;
}

export interface EdgeSums {
  readonly vedge: Integral;
  readonly hedge: Integral;
}
export interface WindowSums extends EdgeSums {
  readonly activity: Integral;
  readonly skin: Integral;
  /** Activity where there is skin. */
  readonly skinAct: Integral;
}

export const middleOf = (frames: readonly Frame[]): Frame => frames[Math.floor(frames.length / 2)];

export function windowMaps(cv: OpenCv, frames: readonly Frame[]): WindowMaps {
  const { greys, strong, gx, gy } = addUpGradients(cv, frames);
  const least = Math.max(2, roundHalfEven(0.7 * frames.length));
  const upright = new Uint8Array(FRAME_PIXELS);
  const level = new Uint8Array(FRAME_PIXELS);
  for (let i = 0; i < FRAME_PIXELS; i++) {
    if (strong[i] < least) continue;
    if (gx[i] > f32(gy[i] * ONE_WAY)) upright[i] = 1;
    if (gy[i] > f32(gx[i] * ONE_WAY)) level[i] = 1;
  }
  const activity = activityOf(greys);
  const vedge = closeUpright(cv, upright);
  const hedge = closeLevel(cv, level);
  const skin = skinMap(cv, middleOf(frames));
  const skinAct = activity.map((value, i) => (skin[i] ? value : 0));
  const sums: WindowSums = {
    vedge: integralOfMask(vedge),
    hedge: integralOfMask(hedge),
    activity: integralOf(activity),
    skin: integralOfMask(skin),
    skinAct: integralOf(skinAct),
  };
  return { activity, vedge, hedge, skin, sums };
}

export const closeUpright = (cv: OpenCv, mask: Uint8Array) => morph(cv, mask, 'close', 1, 9);
export const closeLevel = (cv: OpenCv, mask: Uint8Array) => morph(cv, mask, 'close', 9, 1);

function addUpGradients(cv: OpenCv, frames: readonly Frame[]) {
  const strong = new Uint8Array(FRAME_PIXELS);
  const gx = new Float32Array(FRAME_PIXELS);
  const gy = new Float32Array(FRAME_PIXELS);
  const greys = withMats(cv, (mat) => {
    const read = gradientReader(cv, mat);
    return frames.map((frame) => {
      const found = read(frame);
      for (let i = 0; i < FRAME_PIXELS; i++) {
        if (found.size[i] >= found.threshold) strong[i]++;
        gx[i] += Math.abs(found.gx[i]);
        gy[i] += Math.abs(found.gy[i]);
      }
      return Uint8Array.from(found.grey);
    });
  });
  return { greys, strong, gx, gy };
}

/** Pixels that are worked on together, so that all their values stay near the processor. */
const BLOCK = 4096;

/** The spread of each pixel's grey levels. */
function activityOf(greys: readonly Uint8Array[]): Float32Array {
  const count = greys.length;
  const activity = new Float32Array(FRAME_PIXELS);
  const mean = new Float32Array(BLOCK);
  for (let from = 0; from < FRAME_PIXELS; from += BLOCK) {
    const length = Math.min(BLOCK, FRAME_PIXELS - from);
    mean.fill(0);
    for (const grey of greys) for (let i = 0; i < length; i++) mean[i] += grey[from + i];
    for (let i = 0; i < length; i++) mean[i] /= count;
    for (const grey of greys) {
      for (let i = 0; i < length; i++) {
        const away = f32(grey[from + i] - mean[i]);
        activity[from + i] += f32(away * away);
      }
    }
    for (let i = from; i < from + length; i++) activity[i] = Math.sqrt(f32(activity[i] / count));
  }
  return activity;
}

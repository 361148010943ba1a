import { FRAME_HEIGHT, FRAME_PIXELS, FRAME_WIDTH, type Frame } from '../frames/frame.ts';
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
interface WindowSums extends EdgeSums {
  readonly activity: Integral;
  readonly skin: Integral;
  /** Activity where there is skin. */
  readonly skinAct: Integral;
}

export const middleOf = (frames: readonly Frame[]): Frame => frames[Math.floor(frames.length / 2)];

export function windowMaps(cv: OpenCv, frames: readonly Frame[]): WindowMaps {
  const { activity, strong, gx, gy } = lookThrough(cv, frames);
  const least = Math.max(2, roundHalfEven(0.7 * frames.length));
  const upright = new Uint8Array(FRAME_PIXELS);
  const level = new Uint8Array(FRAME_PIXELS);
  for (let i = 0; i < FRAME_PIXELS; i++) {
    if (strong[i] < least) continue;
    if (gx[i] > f32(gy[i] * ONE_WAY)) upright[i] = 1;
    if (gy[i] > f32(gx[i] * ONE_WAY)) level[i] = 1;
  }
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

/**
 * What the frames add up to, pixel by pixel: how much the grey levels vary, in how many frames there is an edge, and
 * its direction. The library does this several times as fast as a loop, to the same 32-bit floats.
 */
function lookThrough(cv: OpenCv, frames: readonly Frame[]) {
  return withMats(cv, (mat) => {
    const filled = (type: number) => mat(FRAME_HEIGHT, FRAME_WIDTH, type);
    const [zero, mean, spread, gx, gy, threshold] = Array.from({ length: 6 }, () => filled(cv.CV_32F));
    for (const sum of [zero, mean, spread, gx, gy]) sum.data32F.fill(0);
    const [strong, one] = [filled(cv.CV_8U), filled(cv.CV_8U)];
    strong.data.fill(0);
    one.data.fill(1);
    const [change, isEdge] = [mat(), mat()];

    const read = gradientReader(cv, mat);
    const greys = frames.map((frame) => {
      const found = read(frame);
      threshold.data32F.fill(found.threshold);
      cv.compare(found.size, threshold, isEdge, cv.CMP_GE);
      cv.add(strong, one, strong, isEdge);
      cv.absdiff(found.gx, zero, change);
      cv.add(gx, change, gx);
      cv.absdiff(found.gy, zero, change);
      cv.add(gy, change, gy);
      found.grey.convertTo(change, cv.CV_32F);
      cv.add(mean, change, mean);
      const grey = mat();
      found.grey.convertTo(grey, cv.CV_8U);
      return grey;
    });
    divide(mean.data32F, frames.length);
    for (const grey of greys) {
      grey.convertTo(change, cv.CV_32F);
      cv.subtract(change, mean, change);
      cv.multiply(change, change, change);
      cv.add(spread, change, spread);
    }
    divide(spread.data32F, frames.length);
    const activity = spread.data32F.map(Math.sqrt);
    return { activity, strong: strong.data.slice(), gx: gx.data32F.slice(), gy: gy.data32F.slice() };
  });
}

function divide(values: Float32Array, by: number) {
  for (let i = 0; i < values.length; i++) values[i] /= by;
}

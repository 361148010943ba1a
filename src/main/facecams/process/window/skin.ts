/*
 * Finds the patches of skin colour in a frame that could be a face. A colour test on each pixel
 * gives a mask, which is smoothed and split into connected patches, and those of an unlikely size
 * or shape are dropped. What remains goes out as a map of pixels or as a list of patches.
 */
import { FRAME_HEIGHT, FRAME_PIXELS, FRAME_WIDTH, type Frame } from '../frames/frame.ts';
import { morph, type OpenCv, withMats } from './opencv.ts';

/** A patch of neighbouring pixels. */
export interface Blob {
  readonly label: number;
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
  readonly area: number;
  readonly cx: number;
}

function skinMask(cv: OpenCv, frame: Frame): Uint8Array {
  const skin = withMats(cv, (mat) => {
    const rgb = mat(FRAME_HEIGHT, FRAME_WIDTH, cv.CV_8UC3);
    rgb.data.set(frame);
    const ycc = mat();
    cv.cvtColor(rgb, ycc, cv.COLOR_RGB2YCrCb);
    const levels = ycc.data;
    const mask = new Uint8Array(FRAME_PIXELS);
    for (let i = 0, at = 0; i < FRAME_PIXELS; i++, at += 3) {
      const cr = levels[at + 1];
      const cb = levels[at + 2];
      if (levels[at] > 45 && cb >= 77 && cb <= 127 && cr >= 133 && cr <= 175) mask[i] = 1;
    }
    return mask;
  });
  // Opening comes first, so that specks are gone before closing bridges small gaps; the other way
  // round, closing could join specks into a patch that stays.
  return morph(cv, morph(cv, skin, 'open', 3, 3), 'close', 7, 7);
}

/** The patches of a mask, with the label of each pixel's patch; 0 belongs to none. */
export function components(cv: OpenCv, mask: Uint8Array): { blobs: Blob[]; labels: Int32Array } {
  return withMats(cv, (mat) => {
    const from = mat(FRAME_HEIGHT, FRAME_WIDTH, cv.CV_8U);
    from.data.set(mask);
    const [labels, stats, centres] = [mat(), mat(), mat()];
    const count = cv.connectedComponentsWithStats(from, labels, stats, centres, 8, cv.CV_32S);
    const blobs: Blob[] = [];
    for (let label = 1; label < count; label++) {
      // Each label has five integers in the statistics and two doubles in the centres: label 2
      // reads entries 10 to 14, and its `cx` is entry 4. Label 0 is the background and is skipped.
      const [x, y, w, h, area] = stats.data32S.subarray(5 * label, 5 * label + 5);
      blobs.push({ label, x, y, w, h, area, cx: centres.data64F[2 * label] });
    }
    return { blobs, labels: Int32Array.from(labels.data32S) };
  });
}

/**
 * A box of 40 by 50 pixels has a ratio of 0.8 and needs at least 640 skin pixels, 0.32 of its
 * 2000.
 */
function isLikeFace({ w, h, area }: Blob): boolean {
  const ratio = w / Math.max(h, 1);
  return (
    area >= 260 && area <= 0.55 * FRAME_PIXELS && ratio >= 0.35 && ratio <= 2.6 && area / Math.max(w * h, 1) >= 0.32
  );
}

/** The skin of a frame, without patches that can't be a face. */
export function skinMap(cv: OpenCv, frame: Frame): Uint8Array {
  const { blobs, labels } = components(cv, skinMask(cv, frame));
  // Looked up by label. Entry 0 is never set, so the background stays 0.
  const kept = new Uint8Array(blobs.length + 1);
  for (const blob of blobs) if (isLikeFace(blob)) kept[blob.label] = 1;
  const map = new Uint8Array(FRAME_PIXELS);
  for (let i = 0; i < FRAME_PIXELS; i++) map[i] = kept[labels[i]];
  return map;
}

export const skinBlobs = (cv: OpenCv, frame: Frame): Blob[] =>
  components(cv, skinMask(cv, frame)).blobs.filter(isLikeFace);

import { FRAME_HEIGHT, FRAME_WIDTH, type Frame } from '../frames/frame.ts';
import { percentileF32 } from '../numbers/percentiles.ts';
import type { Mat, OpenCv } from './opencv.ts';

/** How strongly the grey levels of a frame change at each pixel. Valid until the next frame is read. */
interface Gradients {
  readonly grey: Mat;
  readonly gx: Mat;
  readonly gy: Mat;
  readonly size: Mat;
  /** From here on a pixel belongs to an edge. */
  readonly threshold: number;
}

/** One direction must outweigh the other by this much before an edge counts as upright or level. */
export const ONE_WAY = Math.fround(1.2);

export function gradientReader(cv: OpenCv, mat: (...form: number[]) => Mat): (frame: Frame) => Gradients {
  const rgb = mat(FRAME_HEIGHT, FRAME_WIDTH, cv.CV_8UC3);
  const [grey, x, y, size] = [mat(), mat(), mat(), mat()];
  return (frame) => {
    rgb.data.set(frame);
    cv.cvtColor(rgb, grey, cv.COLOR_RGB2GRAY);
    cv.Sobel(grey, x, cv.CV_32F, 1, 0, 3);
    cv.Sobel(grey, y, cv.CV_32F, 0, 1, 3);
    cv.magnitude(x, y, size);
    const threshold = Math.max(percentileF32(size.data32F, 80), 8);
    return { grey, gx: x, gy: y, size, threshold };
  };
}

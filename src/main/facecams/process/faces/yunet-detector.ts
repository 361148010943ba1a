/*
 * Runs a YuNet model through OpenCV and turns each row it finds into a face. One detector is built
 * up front for the fixed frame size and serves every frame. Boxes become shares of the frame,
 * while points stay in pixels.
 */
import { FRAME_HEIGHT, FRAME_WIDTH } from '../frames/frame.ts';
import { f32 } from '../numbers/rounding.ts';
import { type OpenCv, withMats } from '../window/opencv.ts';
import type { Face, FaceDetector, Point } from './face.ts';

const MODEL_FILE = 'yunet.onnx';
const LEAST_SCORE = 0.6;
const MOST_OVERLAP = 0.3;
const MOST_FACES = 5000;
/** Left, top, width and height, five points, and the score. */
const ROW = 15;

/** The detector of a build that brings a YuNet model: OpenCV knows how to run it. */
export function yunetDetector(cv: OpenCv, model: Uint8Array): FaceDetector {
  // The constructor takes a path, so the model lies in OpenCV's own file system just until the
  // detector is built.
  cv.FS_createDataFile('/', MODEL_FILE, model, true, false, false);
  const size = new cv.Size(FRAME_WIDTH, FRAME_HEIGHT);
  const detector = new cv.FaceDetectorYN(`/${MODEL_FILE}`, '', size, LEAST_SCORE, MOST_OVERLAP, MOST_FACES, 0, 0);
  cv.FS_unlink(`/${MODEL_FILE}`);
  return async (frame) =>
    withMats(cv, (mat) => {
      const rgb = mat(FRAME_HEIGHT, FRAME_WIDTH, cv.CV_8UC3);
      rgb.data.set(frame);
      const [bgr, found] = [mat(), mat()];
      cv.cvtColor(rgb, bgr, cv.COLOR_RGB2BGR);
      detector.detect(bgr, found);
      // `slice` copies the row, so a face does not depend on the mat's memory afterwards.
      return Array.from({ length: found.rows }, (_, row) => faceOf(found.data32F.slice(row * ROW, (row + 1) * ROW)));
    });
}

function faceOf([left, top, w, h, ...rest]: Float32Array): Face {
  const points = [0, 2, 4, 6, 8].map((at): Point => [rest[at], rest[at + 1]]);
  return {
    box: [
      f32(left / FRAME_WIDTH),
      f32(top / FRAME_HEIGHT),
      f32(f32(left + w) / FRAME_WIDTH),
      f32(f32(top + h) / FRAME_HEIGHT),
    ],
    points: async () => points,
  };
}

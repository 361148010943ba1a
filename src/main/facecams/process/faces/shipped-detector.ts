/*
 * Finds faces with one network and their five points with a second. The whole frame is shrunk to
 * the first network's input, and the boxes it scores well are thinned out until none overlap much.
 * Boxes stay shares of the frame, while points come out in its pixels. The second network runs
 * only when a face's `points()` is called, and it reads the full frame again rather than the
 * shrunken one.
 */
import { boxIoU } from '../../../../shared/facecams/overlap.ts';
import { type Box, FRAME_HEIGHT, FRAME_WIDTH, type Frame } from '../frames/frame.ts';
import { f32 } from '../numbers/rounding.ts';
import type { FaceDetector, Point } from './face.ts';
import { floatsOf, loadNetwork, type Network } from './networks.ts';
import { centred, colourPlanes, sampleAt } from './sample.ts';

const INPUT_WIDTH = 320;
const INPUT_HEIGHT = 240;
const LEAST_SCORE = 0.9;
const MOST_OVERLAP = 0.3;

/** The detector that comes with the application, and the network that finds the points of its faces. */
export async function shippedDetector(detect: Uint8Array, landmarks: Uint8Array): Promise<FaceDetector> {
  const [faceNetwork, pointNetwork] = [await loadNetwork(detect), await loadNetwork(landmarks)];
  return async (frame) => {
    const stepX = FRAME_WIDTH / INPUT_WIDTH;
    const stepY = FRAME_HEIGHT / INPUT_HEIGHT;
    // The halves make pixel centres meet: with a step of 2, input pixel 0 reads at 0.5, midway
    // between frame pixels 0 and 1.
    const sourceOf = (x: number, y: number) => [(x + 0.5) * stepX - 0.5, (y + 0.5) * stepY - 0.5] as const;
    const planes = colourPlanes(frame, INPUT_WIDTH, INPUT_HEIGHT, sourceOf, centred);
    const { scores, boxes } = await faceNetwork(planes, [1, 3, INPUT_HEIGHT, INPUT_WIDTH]);
    return bestBoxes(floatsOf(scores), floatsOf(boxes)).map((box) => ({
      box,
      points: () => fivePoints(pointNetwork, frame, box),
    }));
  };
}

/** Each place has two scores, the second for a face, and a box. */
function bestBoxes(scores: Float32Array, boxes: Float32Array): Box[] {
  const seen: { score: number; box: Box }[] = [];
  for (let place = 0; 2 * place < scores.length; place++) {
    const score = scores[2 * place + 1];
    if (score < LEAST_SCORE) continue;
    const [x0, y0, x1, y1] = boxes.subarray(4 * place, 4 * place + 4);
    seen.push({ score, box: [x0, y0, x1, y1] });
  }
  const kept: Box[] = [];
  // Best scores come first, so a box is only ever dropped for one that scored at least as well. A
  // dropped box drops no others.
  for (const { box } of seen.sort((a, b) => b.score - a.score)) {
    if (kept.every((other) => boxIoU(box, other) <= MOST_OVERLAP)) kept.push(box);
  }
  return kept;
}

const POINTS_INPUT = 64;
/** The five points as means of some of the network's 68. */
const FIVE_POINTS = [[37, 38, 40, 41], [43, 44, 46, 47], [30], [48, 60], [54, 64]];

/** Looks at a grey square as high as the face. */
async function fivePoints(network: Network, frame: Frame, [x0, y0, x1, y1]: Box): Promise<Point[]> {
  // The square is centred on the box from side to side and may reach past the frame, where samples
  // are black.
  const size = (y1 - y0) * FRAME_HEIGHT;
  const left = ((x0 + x1) / 2) * FRAME_WIDTH - size / 2;
  const top = y0 * FRAME_HEIGHT;
  const grey = new Float32Array(POINTS_INPUT * POINTS_INPUT);
  for (let i = 0; i < grey.length; i++) {
    const x = left + (((i % POINTS_INPUT) + 0.5) * size) / POINTS_INPUT - 0.5;
    const y = top + ((Math.floor(i / POINTS_INPUT) + 0.5) * size) / POINTS_INPUT - 0.5;
    const [red, green, blue] = [0, 1, 2].map((colour) => sampleAt(frame, x, y, colour));
    grey[i] = (0.299 * red + 0.587 * green + 0.114 * blue) / 256;
  }
  const [points] = Object.values(await network(grey, [1, 1, POINTS_INPUT, POINTS_INPUT])).map(floatsOf);
  return FIVE_POINTS.map((places) => {
    // The output holds x and y in turn, as shares of the square: a mean x of 0.5 with `left` 100
    // and `size` 64 gives 132.
    const mean = (axis: number) => places.reduce((sum, at) => sum + points[2 * at + axis], 0) / places.length;
    return [f32(left + mean(0) * size), f32(top + mean(1) * size)];
  });
}

/*
 * Turns the five points of a face into a vector of length 1, so that a dot product of two such
 * vectors tells how alike the faces are. The network is loaded once and kept by the returned
 * function. For each face, the points give a mapping from a small upright picture back into the
 * frame, the picture is read through it as three colour planes, and the network's first output is
 * normalised.
 */
import type { RecogniserModel } from '../messages.ts';
import { f32 } from '../numbers/rounding.ts';
import type { FaceRecogniser, Point } from './face.ts';
import { floatsOf, loadNetwork } from './networks.ts';
import { centred, colourPlanes } from './sample.ts';

const SIZE = 112;
/** Where the five points of a face stand in the picture that the networks know. */
const ALIGNED: readonly Point[] = [
  [38.2946, 51.6963],
  [73.5318, 51.5014],
  [56.0252, 71.7366],
  [41.5493, 92.3655],
  [70.7299, 92.2041],
];

export async function loadRecogniser({ model, colours }: RecogniserModel): Promise<FaceRecogniser> {
  const network = await loadNetwork(model);
  const scaled = colours === 'centred' ? centred : (value: number) => value;
  return async (frame, points) => {
    const planes = colourPlanes(frame, SIZE, SIZE, alignment(points), scaled);
    const [vector] = Object.values(await network(planes, [1, 3, SIZE, SIZE])).map(floatsOf);
    return unitVector(vector);
  };
}

/** From the aligned picture back into the frame: the turn, size and shift that fit the five points best. */
function alignment(points: readonly Point[]): (x: number, y: number) => Point {
  const [toX, toY] = middleOf(points);
  const [fromX, fromY] = middleOf(ALIGNED);
  let along = 0;
  let aside = 0;
  let size = 0;
  for (const [place, [x, y]] of ALIGNED.entries()) {
    const [dx, dy] = [x - fromX, y - fromY];
    const [px, py] = [points[place][0] - toX, points[place][1] - toY];
    // A least-squares fit about both middles: along / size is scale times cosine, aside / size
    // scale times sine. Points twice as far apart and not turned give a = 2 and b = 0.
    along += dx * px + dy * py;
    aside += dx * py - dy * px;
    size += dx * dx + dy * dy;
  }
  const [a, b] = [along / size, aside / size];
  return (x, y) => [a * (x - fromX) - b * (y - fromY) + toX, b * (x - fromX) + a * (y - fromY) + toY];
}

const middleOf = (points: readonly Point[]): Point => [
  points.reduce((sum, [x]) => sum + x, 0) / points.length,
  points.reduce((sum, [, y]) => sum + y, 0) / points.length,
];

function unitVector(vector: Float32Array): Float32Array {
  let squares = 0;
  for (const value of vector) squares = f32(squares + f32(value * value));
  // The tiny addend keeps a vector of zeros from being divided by zero.
  const norm = Math.sqrt(squares) + 1e-9;
  return vector.map((value) => f32(value / norm));
}

import type { Box, Frame } from '../frames/frame.ts';
import { f32 } from '../numbers/rounding.ts';
import type { Face, FaceDetector, FaceRecogniser } from './face.ts';

/** The networks for faces. There is no recogniser until somebody's face is wanted. */
export interface FaceFinder {
  readonly detect: FaceDetector;
  recognise: FaceRecogniser | null;
}

/** A face, and how much it is like the best of the references. */
export interface MarkedFace {
  readonly box: Box;
  readonly similarity: number;
}

type FaceVector = ArrayLike<number>;

export async function identifyFaces(
  { recognise }: FaceFinder,
  frame: Frame,
  faces: readonly Face[],
  references: readonly FaceVector[],
): Promise<MarkedFace[]> {
  if (!recognise) return [];
  const known = references.map((reference) => Float32Array.from(reference));
  const marked: MarkedFace[] = [];
  for (const face of faces) {
    const vector = await recognise(frame, await face.points());
    const alike = known.filter(({ length }) => length === vector.length).map((other) => dotF32(vector, other));
    if (alike.length > 0) marked.push({ box: face.box, similarity: Math.max(...alike) });
  }
  return marked;
}

function dotF32(one: Float32Array, other: Float32Array): number {
  let sum = 0;
  for (let i = 0; i < one.length; i++) sum = f32(sum + f32(one[i] * other[i]));
  return sum;
}

/** The vectors of the faces whose middle lies in one of the boxes, or of all faces. */
export async function faceVectors(finder: FaceFinder, frame: Frame, boxes?: readonly Box[]): Promise<Float32Array[]> {
  const { detect, recognise } = finder;
  if (!recognise) throw new Error('no face recogniser');
  const vectors: Float32Array[] = [];
  for (const face of await detect(frame)) {
    const [x0, y0, x1, y1] = face.box;
    if (boxes && !boxes.some((box) => holdsPoint(box, (x0 + x1) / 2, (y0 + y1) / 2))) continue;
    vectors.push(await recognise(frame, await face.points()));
  }
  return vectors;
}

/** Edges belong to the box. */
export const holdsPoint = ([x0, y0, x1, y1]: Box, x: number, y: number): boolean =>
  x >= x0 && x <= x1 && y >= y0 && y <= y1;

import type { Box, Frame } from '../frames/frame.ts';

export type Point = readonly [x: number, y: number];

/** A face that a detector saw. */
export interface Face {
  /** In 32-bit floats. */
  readonly box: Box;
  /** In pixels: both eyes, the nose and both corners of the mouth, each pair from left to right in the picture. */
  points(): Promise<readonly Point[]>;
}

/** Detectors differ in their models, not in what they answer. */
export type FaceDetector = (frame: Frame) => Promise<Face[]>;

/** Answers a vector of length 1 that is alike for all faces of one person. */
export type FaceRecogniser = (frame: Frame, points: readonly Point[]) => Promise<Float32Array>;

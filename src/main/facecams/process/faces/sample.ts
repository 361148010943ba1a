import { FRAME_HEIGHT, FRAME_WIDTH, type Frame } from '../frames/frame.ts';

/** One colour of a frame between its pixels; black outside. */
export function sampleAt(frame: Frame, x: number, y: number, colour: number): number {
  const left = Math.floor(x);
  const top = Math.floor(y);
  const across = x - left;
  const down = y - top;
  const above = pixel(frame, left, top, colour) * (1 - across) + pixel(frame, left + 1, top, colour) * across;
  const below = pixel(frame, left, top + 1, colour) * (1 - across) + pixel(frame, left + 1, top + 1, colour) * across;
  return above * (1 - down) + below * down;
}

const pixel = (frame: Frame, x: number, y: number, colour: number) =>
  x < 0 || y < 0 || x >= FRAME_WIDTH || y >= FRAME_HEIGHT ? 0 : frame[3 * (y * FRAME_WIDTH + x) + colour];

/** Red, green and blue planes of a picture that is read from the frame point by point. */
export function colourPlanes(
  frame: Frame,
  width: number,
  height: number,
  sourceOf: (x: number, y: number) => readonly [number, number],
  scaled: (value: number) => number,
): Float32Array {
  const size = width * height;
  const planes = new Float32Array(3 * size);
  for (let y = 0, at = 0; y < height; y++) {
    for (let x = 0; x < width; x++, at++) {
      const [fromX, fromY] = sourceOf(x, y);
      for (let colour = 0; colour < 3; colour++) {
        planes[colour * size + at] = scaled(sampleAt(frame, fromX, fromY, colour));
      }
    }
  }
  return planes;
}

/** As the shipped networks were trained. */
export const centred = (value: number) => (value - 127) / 128;

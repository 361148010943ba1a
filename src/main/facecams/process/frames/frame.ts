import type { Cam } from '../../../../shared/project/facecam.ts';

/** Every picture is looked at in this size, whatever the video's. */
export const FRAME_WIDTH = 960;
export const FRAME_HEIGHT = 540;
export const FRAME_PIXELS = FRAME_WIDTH * FRAME_HEIGHT;
export const FRAME_BYTES = 3 * FRAME_PIXELS;

/** Red, green and blue of each pixel, row by row. */
export type Frame = Uint8Array;

/** Left, top, right and bottom edge as shares of the frame. */
export type Box = Cam['box'];

/** The same edges in pixels; right and bottom are the first that lie outside. */
export type PixelBox = readonly [x0: number, y0: number, x1: number, y1: number];

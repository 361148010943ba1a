import { clamp } from '../clamp.ts';

export interface PixelGrid {
  across: number;
  down: number;
}

/**
 * The blocks of a picture whose block size is a share of its width. The preview, too, counts them on the rendered
 * output's size, so that both show the same blocks.
 */
export function pixelGrid(pixel: number, width: number, height: number): PixelGrid | undefined {
  const block = Math.round(pixel * width);
  if (block <= 1) return undefined;
  return { across: Math.max(1, Math.round(width / block)), down: Math.max(1, Math.round(height / block)) };
}

/** The pixel, in the middle of its block, whose colour a position along a side shows. */
export function blockSample(position: number, count: number, length: number): number {
  const block = length / count;
  const index = clamp(Math.floor((position + 0.5) / block), 0, count - 1);
  return Math.min(Math.ceil(length) - 1, Math.floor((index + 0.5) * block));
}

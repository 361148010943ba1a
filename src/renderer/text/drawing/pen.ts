import type { Pen } from '../layout/measure-text.ts';

/** The most pixels that a browser's canvas holds, along a side and in all. */
const LONGEST_SIDE = 65_535;
const MOST_PIXELS = 2 ** 28;

/** A text of many thousand letters has no place on a canvas. */
export class TooLargeToDraw extends Error {
  override readonly name = 'TooLargeToDraw';
}

/** Gives the canvas its size, which clears it. Renders round in the same way, and so never have to scale a picture. */
export function sizedPen(canvas: OffscreenCanvas, width: number, height: number): Pen {
  if (Math.max(width, height) > LONGEST_SIDE || width * height > MOST_PIXELS) {
    throw new TooLargeToDraw(`no canvas holds ${Math.round(width)} × ${Math.round(height)} pixels`);
  }
  canvas.width = Math.max(1, Math.round(width));
  canvas.height = Math.max(1, Math.round(height));
  const pen = canvas.getContext('2d');
  if (!pen) throw new Error('no 2D canvas');
  // Else letters are as high as whole pixels allow, and change their shape with the frame's size.
  pen.textRendering = 'geometricPrecision';
  return pen;
}

type Draw = (canvas: OffscreenCanvas, frameWidth: number) => void;

/**
 * Shows a drawing for a frame of this width on the page. It is made away from there, since the page's own styles change
 * a canvas's letters.
 */
export function showDrawing(canvas: HTMLCanvasElement, frameWidth: number, draw: Draw) {
  const drawing = asFineAsFits(frameWidth, draw);
  canvas.width = drawing.width;
  canvas.height = drawing.height;
  canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(drawing.transferToImageBitmap());
}

function asFineAsFits(frameWidth: number, draw: Draw): OffscreenCanvas {
  const drawing = new OffscreenCanvas(1, 1);
  try {
    draw(drawing, frameWidth);
    return drawing;
  } catch (error) {
    if (error instanceof TooLargeToDraw) return asFineAsFits(frameWidth / 2, draw);
    throw error;
  }
}

/** The colour at this opacity. */
export const faded = (color: string, opacity: number) =>
  color +
  Math.round(opacity * 255)
    .toString(16)
    .padStart(2, '0');

/** Lengths are in pixels of the reference frame, the angle in degrees: 90 is straight down. */
interface Shadow {
  color: string;
  blur: number;
  distance: number;
  angle: number;
}

/** Shadows do not follow the pen's transform, so their lengths are scaled here. */
export function castShadow(pen: Pen, { color, blur, distance, angle }: Shadow, scale: number) {
  const turn = (angle * Math.PI) / 180;
  pen.shadowColor = color;
  pen.shadowBlur = blur * scale;
  pen.shadowOffsetX = Math.cos(turn) * distance * scale;
  pen.shadowOffsetY = Math.sin(turn) * distance * scale;
}

export function castNoShadow(pen: Pen) {
  pen.shadowColor = 'transparent';
}

export function fillRounded(pen: Pen, x: number, y: number, width: number, height: number, radius: number) {
  pen.beginPath();
  pen.roundRect(x, y, width, height, radius);
  pen.fill();
}

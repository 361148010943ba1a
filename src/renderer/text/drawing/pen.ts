import type { Pen } from '../layout/measure-text.ts';

/** Gives the canvas its size, which clears it. Renders round in the same way, and so never have to scale a picture. */
export function sizedPen(canvas: OffscreenCanvas, width: number, height: number): Pen {
  canvas.width = Math.max(1, Math.round(width));
  canvas.height = Math.max(1, Math.round(height));
  const pen = canvas.getContext('2d');
  if (!pen) throw new Error('no 2D canvas');
  return pen;
}

/** Shows a drawing on the page. It is made away from there, since the page's own styles change a canvas's letters. */
export function showDrawing(canvas: HTMLCanvasElement, draw: (canvas: OffscreenCanvas) => void) {
  const drawing = new OffscreenCanvas(1, 1);
  draw(drawing);
  canvas.width = drawing.width;
  canvas.height = drawing.height;
  canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(drawing.transferToImageBitmap());
}

/** The colour at this opacity. */
export const faded = (color: string, opacity: number) =>
  color +
  Math.round(opacity * 255)
    .toString(16)
    .padStart(2, '0');

/** Lengths are in pixels of the reference frame, the angle in degrees: 90 is straight down. */
export interface Shadow {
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

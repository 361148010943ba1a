import type { CSSProperties } from 'react';
import type { Shape, ShapeFade } from '../../../shared/project/shape.ts';
import { faded, sizedPen } from './pen.ts';

type ShapeLook = Pick<Shape, 'color' | 'radius' | 'fade'>;

/** A radius of 100 gives round ends. */
const cornerPx = (radius: number, width: number, height: number) => (radius / 100) * (Math.min(width, height) / 2);

/** The side on which the fill is clear. */
const CLEAR_SIDE = { up: 'top', down: 'bottom', left: 'left', right: 'right' } as const;

/** The look of a page element that shows the shape at this size. */
export function shapeStyle({ color, radius, fade }: ShapeLook, width: number, height: number): CSSProperties {
  const background =
    fade === 'none' ? color : `linear-gradient(to ${CLEAR_SIDE[fade]}, ${faded(color, 1)}, ${faded(color, 0)})`;
  return { background, borderRadius: cornerPx(radius, width, height) };
}

/** Draws a shape over the whole canvas: all but its opacity, which belongs to the whole picture. */
export function drawShape(canvas: OffscreenCanvas, { color, radius, fade }: ShapeLook, width: number, height: number) {
  const pen = sizedPen(canvas, width, height);
  pen.fillStyle = color;
  if (fade !== 'none') {
    const gradient = pen.createLinearGradient(...fadeLine(fade, canvas.width, canvas.height));
    gradient.addColorStop(0, faded(color, 1));
    gradient.addColorStop(1, faded(color, 0));
    pen.fillStyle = gradient;
  }
  pen.beginPath();
  pen.roundRect(0, 0, canvas.width, canvas.height, cornerPx(radius, canvas.width, canvas.height));
  pen.fill();
}

/** From the solid side to the clear one. */
function fadeLine(fade: Exclude<ShapeFade, 'none'>, width: number, height: number): [number, number, number, number] {
  switch (fade) {
    case 'up':
      return [0, height, 0, 0];
    case 'down':
      return [0, 0, 0, height];
    case 'left':
      return [width, 0, 0, 0];
    case 'right':
      return [0, 0, width, 0];
  }
}

/*
 * Thin helpers over the canvas: some only begin a path, which the caller then fills or clips to,
 * and others paint at once. None of them saves or restores the context, so the current path,
 * colours and line settings stay changed for whatever is drawn next.
 */
import type { Context, OverlayPaint } from './paint.ts';

/** Begins a path: a rectangle with round corners. */
export function rr(ctx: Context, x: number, y: number, w: number, h: number, r: number) {
  ctx.beginPath();
  ctx.roundRect(x, y, w, h, r);
}

export function fillRr(ctx: Context, color: string, x: number, y: number, w: number, h: number, r: number) {
  rr(ctx, x, y, w, h, r);
  ctx.fillStyle = color;
  ctx.fill();
}

/** Begins a path: a circle. */
export function circle(ctx: Context, x: number, y: number, r: number) {
  ctx.beginPath();
  ctx.arc(x, y, r, 0, 2 * Math.PI);
}

export function fillCircle(ctx: Context, color: string, x: number, y: number, r: number) {
  circle(ctx, x, y, r);
  ctx.fillStyle = color;
  ctx.fill();
}

type Point = readonly [x: number, y: number];

interface Pen {
  color?: string;
  width: number;
  cap?: CanvasLineCap;
}

/** Strokes lines through points, each with round joins. */
export function strokes(ctx: Context, { color = '#fff', width, cap = 'round' }: Pen, ...lines: (readonly Point[])[]) {
  // All lines share one path and one stroke, so a see-through colour doesn't get denser where they
  // cross.
  ctx.beginPath();
  for (const [start, ...others] of lines) {
    if (!start) continue;
    ctx.moveTo(...start);
    for (const point of others) ctx.lineTo(...point);
  }
  ctx.strokeStyle = color;
  ctx.lineWidth = width;
  ctx.lineCap = cap;
  ctx.lineJoin = 'round';
  ctx.stroke();
}

/** Shades the phone's whole width between two rows. */
export function vgrad({ ctx, d }: OverlayPaint, y0: number, y1: number, c0: string, c1 = 'rgba(0,0,0,0)') {
  const shade = ctx.createLinearGradient(0, y0, 0, y1);
  shade.addColorStop(0, c0);
  shade.addColorStop(1, c1);
  ctx.fillStyle = shade;
  // `y0` may be the lower row: the shade then runs upwards from `c0`, while the rectangle still
  // begins at the upper of the two.
  ctx.fillRect(0, Math.min(y0, y1), d.W, Math.abs(y1 - y0));
}

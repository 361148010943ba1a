import type { Context } from '../drawing/paint.ts';
import { circle, rr, strokes } from '../drawing/shapes.ts';

/** Two speech bubbles, one over the other. */
export function chatIcon(ctx: Context, x: number, y: number) {
  ctx.save();
  ctx.translate(x, y);
  ctx.strokeStyle = '#fff';
  ctx.fillStyle = '#fff';
  ctx.lineWidth = 2;
  ctx.lineJoin = 'round';
  rr(ctx, -9.9, -9.5, 15.9, 10.2, 2.3);
  ctx.stroke();
  polygon(ctx, [-7.9, 0.7], [-7.9, 6.2], [-0.6, 0.7]);
  ctx.fill();

  // The one behind shows only around the one in front.
  ctx.save();
  polygon(ctx, [-12.2, -11.8], [-12.2, 3], [-9.2, 3], [-9.2, 8.6], [1.6, 3], [8.3, 3], [8.3, -11.8]);
  ctx.rect(-12, -12, 24, 24);
  ctx.clip('evenodd');
  rr(ctx, -6, -5.3, 15.9, 11.8, 2.3);
  ctx.stroke();
  ctx.restore();
  polygon(ctx, [8, 6.5], [8, 10.5], [1.5, 6.5]);
  ctx.fill();
  ctx.restore();
}

/** Begins a path. */
function polygon(ctx: Context, ...points: [x: number, y: number][]) {
  ctx.beginPath();
  for (const point of points) ctx.lineTo(...point);
  ctx.closePath();
}

/** A plus in a circle. */
export function createIcon(ctx: Context, x: number, y: number) {
  const pen = { color: '#f1f1f1', width: 2 };
  strokes(
    ctx,
    pen,
    [
      [x - 5, y],
      [x + 5, y],
    ],
    [
      [x, y - 5],
      [x, y + 5],
    ],
  );
  circle(ctx, x, y, 10.25);
  ctx.stroke();
}

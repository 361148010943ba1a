import type { Context, OverlayPaint } from '../drawing/paint.ts';

interface Strip {
  x: number;
  y: number;
  w: number;
  h: number;
  /** Between these, what is drawn comes out of nothing. */
  fade: readonly [from: number, to: number];
}

/** Draws into a part of the phone that fades out at its left. */
export function fadingStrip({ ctx }: OverlayPaint, { x, y, w, h, fade }: Strip, draw: (ctx: Context) => void) {
  const canvas = document.createElement('canvas');
  const strip = canvas.getContext('2d');
  if (!strip) return;
  const scale = ctx.getTransform().a;
  // Whole pixels, so that the letters come out as sharp as those beside the strip.
  const [left, top] = [Math.floor(x * scale), Math.floor(y * scale)];
  canvas.width = Math.ceil((x + w) * scale) - left;
  canvas.height = Math.ceil((y + h) * scale) - top;
  strip.setTransform(scale, 0, 0, scale, -left, -top);
  strip.save();
  strip.beginPath();
  strip.rect(x, y, w, h);
  strip.clip();
  draw(strip);
  strip.restore();

  const [from, to] = fade;
  const fading = strip.createLinearGradient(from, 0, to, 0);
  fading.addColorStop(0, '#000');
  fading.addColorStop(1, 'rgba(0,0,0,0)');
  strip.globalCompositeOperation = 'destination-out';
  strip.fillStyle = fading;
  strip.fillRect(from, y, to - from, h);

  ctx.save();
  ctx.resetTransform();
  ctx.drawImage(canvas, left, top);
  ctx.restore();
}

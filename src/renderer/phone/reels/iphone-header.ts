/*
 * Draws the top row of the iPhone's Reels screen: a plus at the left, two titles with three faces
 * in the middle, and a filter sign at the right. header measures the middle group before drawing
 * it, then moves x along by the width that each text answers. The faces are put together on a
 * canvas of their own and copied over.
 */
import { personDot } from '../drawing/icons.ts';
import type { Context, OverlayPaint } from '../drawing/paint.ts';
import { circle, strokes } from '../drawing/shapes.ts';
import { KEPT, text, tw } from '../drawing/text.ts';
import { iosShadow, type OverlayTextStyle } from '../drawing/text-style.ts';
import { REELS_WORDS } from './words.ts';

const TITLE: OverlayTextStyle = { f: 'sf', size: 24, w: 700, color: '#fff', shadow: iosShadow('rgba(0,0,0,.6)', 8) };
const PALE_TITLE = { ...TITLE, color: 'rgba(255,255,255,.55)' };

/** A plus, the two tabs with the faces of friends, and what chooses among the videos. */
export function header(p: OverlayPaint) {
  const { ctx, d, language } = p;
  const y = d.status + 25;
  const baseline = d.status + 33.67;
  strokes(
    ctx,
    { width: 2 },
    [
      [18, y],
      [38, y],
    ],
    [
      [28, y - 10],
      [28, y + 10],
    ],
  );
  const [reels, friends] = [REELS_WORDS.reels[language], REELS_WORDS.friends[language]];
  // The last two numbers are the row of faces: one is 19 across, and the other two each add a step
  // of 16.
  const width = tw(p, reels, TITLE) + 16.5 + tw(p, friends, PALE_TITLE) + 4.1 + 19 + 32;
  let x = (d.W - width) / 2;
  x += text(p, reels, x, baseline, TITLE, 'left', KEPT) + 16.5;
  x += text(p, friends, x, baseline, PALE_TITLE, 'left', KEPT) + 4.1;
  faces(p, x, y);
  filter(ctx, d.W - 33, y);
}

/** Each lies over the one at its right, with a clear ring around it. */
function faces({ ctx }: OverlayPaint, left: number, y: number) {
  // Cutting the clear rings on the main canvas would also erase what is already drawn there.
  const canvas = document.createElement('canvas');
  const strip = canvas.getContext('2d');
  if (!strip) return;
  // Gives the strip as many pixels as the main canvas has for the same area, so the faces stay
  // sharp. It reads one number of the transform, and so counts on an even scale without rotation.
  const scale = ctx.getTransform().a;
  canvas.width = Math.ceil(60 * scale);
  canvas.height = Math.ceil(24 * scale);
  // Has to come after the size is set, since setting a canvas's width or height resets its
  // transform.
  strip.scale(scale, scale);
  // From right to left, so that each face cuts its ring, 11.1 in radius, out of the neighbour
  // drawn before it.
  for (const index of [2, 1, 0]) {
    const x = 9.5 + 16 * index;
    strip.globalCompositeOperation = 'destination-out';
    circle(strip, x, 12.2, 9.5 + 1.6);
    strip.fill();
    strip.globalCompositeOperation = 'source-over';
    personDot(strip, x, 12.2, 9.5, index);
  }
  ctx.drawImage(canvas, left, y - 12, canvas.width / scale, canvas.height / scale);
}

/** Two sliders whose knobs are hearts. */
function filter(ctx: Context, x: number, y: number) {
  const rule = (from: number, to: number, down: number) =>
    [
      [x + from, y + down],
      [x + to, y + down],
    ] as const;
  // Each slider is two pieces, with a gap where its heart goes.
  strokes(ctx, { width: 2 }, rule(-10, -8.6, -5.9), rule(2.1, 10, -5.9), rule(-10, -3.6, 5), rule(7.1, 10, 5));
  for (const [hx, hy] of [
    [x - 2.5, y - 5.6],
    [x + 2.5, y + 5.3],
  ] as const) {
    ctx.beginPath();
    // Starts at the lower tip, goes up the left side to the notch, and comes back down the right
    // side as its mirror image.
    ctx.moveTo(hx, hy + 4.2);
    ctx.bezierCurveTo(hx - 6.5, hy - 0.4, hx - 4, hy - 6.4, hx, hy - 2.6);
    ctx.bezierCurveTo(hx + 4, hy - 6.4, hx + 6.5, hy - 0.4, hx, hy + 4.2);
    ctx.stroke();
  }
}

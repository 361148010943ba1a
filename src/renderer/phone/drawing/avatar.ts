import { graphemes } from '../../text/layout/graphemes.ts';
import type { OverlayPaint } from './paint.ts';
import { circle } from './shapes.ts';

/** What stands behind a letter, or in the place of a sound's picture. */
export const NO_PICTURE = '#6c5ce7';

/** A round picture; without one, the first letter of whoever posted the video. */
export function avatar(p: OverlayPaint, x: number, y: number, r: number, picture = p.picture) {
  const { ctx, post } = p;
  ctx.save();
  circle(ctx, x, y, r);
  ctx.clip();
  if (picture) ctx.drawImage(picture, x - r, y - r, 2 * r, 2 * r);
  else {
    ctx.fillStyle = NO_PICTURE;
    ctx.fillRect(x - r, y - r, 2 * r, 2 * r);
    ctx.fillStyle = '#fff';
    ctx.font = `600 ${r}px "Overlay Roboto"`;
    ctx.textAlign = 'center';
    ctx.textBaseline = 'middle';
    ctx.fillText((graphemes(post.name || post.handle)[0] ?? '?').toUpperCase(), x, y + 0.05 * r);
  }
  ctx.restore();
}

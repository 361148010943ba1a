import { instagramCount } from '../counts/system-counts.ts';
import { type OverlayPaint, on } from '../drawing/paint.ts';
import { circle } from '../drawing/shapes.ts';
import bookmark from './icons/bookmark.svg';
import bubble from './icons/bubble.svg';
import heart from './icons/heart.svg';
import plane from './icons/plane.svg';
import repost from './icons/repost.svg';
import { REELS_WORDS } from './words.ts';

/** What both phones show of a post. */

/** The buttons that show, from the top down; one that nobody has pressed yet has no label. */
export function buttonsOf(p: OverlayPaint) {
  const { post, language } = p;
  const count = (number: number) => ({ label: number > 0 ? instagramCount(number, language) : '', isWord: false });
  const likes = post.hideLikes ? { label: REELS_WORDS.likes[language], isWord: true } : count(post.likes);
  const buttons = [
    { part: 'like', file: heart, ...likes },
    { part: 'comment', file: bubble, ...count(post.comments) },
    { part: 'repost', file: repost, ...count(post.reposts) },
    { part: 'share', file: plane, ...count(post.shares) },
    { part: 'save', file: bookmark, ...count(post.saves) },
  ] as const;
  return buttons.filter(({ part }) => on(p, 'reels', part));
}

/** The first paragraph of the description, and whether anything follows it. */
export function firstParagraph({ post }: OverlayPaint) {
  const [first = '', ...others] = post.caption.split('\n');
  return { first: first.trimEnd(), hasMore: others.join('\n').trim() !== '' };
}

/** The disc behind the tick of a verified account, with the tick cut out of it. */
export function seal({ ctx }: OverlayPaint, x: number, y: number, size: number, points = 8) {
  const r = size / 2;
  ctx.save();
  ctx.beginPath();
  for (let step = 0; step < 97; step += 1) {
    const angle = (2 * Math.PI * step) / 96;
    const reach = r * (0.9 + 0.1 * Math.cos(points * angle));
    ctx.lineTo(x + reach * Math.cos(angle), y + reach * Math.sin(angle));
  }
  ctx.fillStyle = '#fff';
  ctx.fill();
  ctx.globalCompositeOperation = 'destination-out';
  ctx.beginPath();
  ctx.moveTo(x - 0.38 * r, y + 0.02 * r);
  ctx.lineTo(x - 0.1 * r, y + 0.3 * r);
  ctx.lineTo(x + 0.4 * r, y - 0.26 * r);
  ctx.lineWidth = 0.12 * size;
  ctx.lineCap = 'round';
  ctx.lineJoin = 'round';
  ctx.stroke();
  ctx.restore();
}

interface Ring {
  /** Of the gradient's corners from the middle. */
  reach: number;
  radius: number;
  width: number;
  colors: readonly (readonly [at: number, color: string])[];
}

/** Around the picture of somebody who has a story to show. */
export function storyRing({ ctx }: OverlayPaint, x: number, y: number, { reach, radius, width, colors }: Ring) {
  const ring = ctx.createLinearGradient(x - reach, y + reach, x + reach, y - reach);
  for (const [at, color] of colors) ring.addColorStop(at, color);
  circle(ctx, x, y, radius);
  ctx.strokeStyle = ring;
  ctx.lineWidth = width;
  ctx.stroke();
}

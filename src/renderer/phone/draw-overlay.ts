import type { OverlayApp, OverlayLook } from '../../shared/settings/overlay-look.ts';
import { type MovingParts, type OverlayPaint, type Pictures, paintFor } from './drawing/paint.ts';
import { screenBox } from './geometry/phones.ts';
import { reelsChrome, reelsOverlay } from './reels/android.ts';
import { reelsChromeIOS, reelsOverlayIOS } from './reels/iphone.ts';
import { REELS_WORDS } from './reels/words.ts';
import type { OverlayScene } from './scene/scene.ts';
import { shortsChrome, shortsOverlay } from './shorts/android.ts';
import { shortsChromeIOS, shortsOverlayIOS } from './shorts/iphone.ts';
import { SHORTS_WORDS } from './shorts/words.ts';
import { tiktokChrome, tiktokOverlay } from './tiktok/android.ts';
import { tiktokChromeIOS, tiktokOverlayIOS } from './tiktok/iphone.ts';
import { TIKTOK_WORDS } from './tiktok/words.ts';

type Painter = (p: OverlayPaint) => void;

/** What each app lays over the video, and then what stays around it. */
const APPS: Readonly<Record<OverlayApp, Record<OverlayLook['phone'], readonly [overlay: Painter, chrome: Painter]>>> = {
  tiktok: { android: [tiktokOverlay, tiktokChrome], iphone: [tiktokOverlayIOS, tiktokChromeIOS] },
  shorts: { android: [shortsOverlay, shortsChrome], iphone: [shortsOverlayIOS, shortsChromeIOS] },
  reels: { android: [reelsOverlay, reelsChrome], iphone: [reelsOverlayIOS, reelsChromeIOS] },
};

const WORDS = { tiktok: TIKTOK_WORDS, shorts: SHORTS_WORDS, reels: REELS_WORDS };

/**
 * All that a scene's drawing may have to write. The clock has the same figures as the post's counts: what moves over the
 * drawing need not wait for them at each new minute.
 */
export const wordsOf = ({ app, post, language }: OverlayScene) =>
  JSON.stringify([post, Object.values(WORDS[app]).map((word) => word[language])]);

/** Draws a whole screen, as wide as the canvas, and answers what moves over it. */
export function drawOverlay(canvas: HTMLCanvasElement, scene: OverlayScene, pictures: Pictures = {}): MovingParts {
  const ctx = canvas.getContext('2d');
  if (!ctx) return {};
  const p = paintFor(ctx, scene, pictures);
  const scale = canvas.width / p.d.W;
  ctx.resetTransform();
  ctx.clearRect(0, 0, canvas.width, canvas.height);
  ctx.scale(scale, scale);
  const [overlay, chrome] = APPS[scene.app][scene.look.phone];
  ctx.save();
  if (scene.app === 'shorts') {
    const { top, bottom } = screenBox(scene.app, p.d);
    ctx.beginPath();
    ctx.rect(0, top, p.d.W, bottom - top);
    ctx.clip();
  }
  overlay(p);
  ctx.restore();
  chrome(p);
  return p.moving;
}

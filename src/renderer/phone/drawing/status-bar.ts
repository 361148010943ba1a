/*
 * Paints the phone's own bars over a screen: clock, signal, reception arcs and battery at the top,
 * the swipe bar at the bottom. The phone model decides between the iPhone's and Android's
 * measures. Each of the two sets places its icons by fixed numbers and hands a `BatteryLook` to
 * one shared `battery`, which turns the status into level, colour and digits.
 */
import { ios, px } from '../geometry/phones.ts';
import { batteryState } from '../scene/computer-status.ts';
import type { OverlayPaint } from './paint.ts';
import { fillCircle, fillRr, rr } from './shapes.ts';
import { KEPT, text } from './text.ts';
import type { OverlayTextStyle } from './text-style.ts';

/** The phone's own bar at the top, with this computer's time and battery. */
export function statusBar(p: OverlayPaint, background?: string) {
  // The iPhone's bar returns before `background` is looked at, so a colour passed in has no effect
  // there.
  if (ios(p.d)) return iosStatusBar(p);
  const { ctx, d, status } = p;
  if (background) {
    ctx.fillStyle = background;
    ctx.fillRect(0, 0, d.W, d.status);
  }
  text(p, status.clock, 22, 32, { f: 'yt', size: 14, w: 500, color: '#fff' }, 'left', KEPT);
  androidStatusIcons(p);
}

function iosStatusBar(p: OverlayPaint) {
  const { ctx, d, status } = p;
  fillRr(ctx, '#000', (d.W - 125) / 2, 11, 125, 36.67, 18.33);
  text(p, status.clock, 64.9, 38.9, { f: 'sf', size: 17, w: 600, color: '#fff', track: 0 }, 'center', KEPT);
  // The bars share their bottom row at 38.7 and grow upwards from it, which is why the height is
  // subtracted.
  for (const [bar, height] of [6.3, 8.4, 10.7, 13].entries()) {
    fillRr(ctx, '#fff', d.W - 114 + 5.33 * bar, 38.7 - height, 3.33, height, 1);
  }
  const [x, y] = [d.W - 78.8, 38.64];
  // Canvas angles start at the right and negative ones go up, so this is the quarter circle around
  // straight up.
  const [from, to] = [(-135 * Math.PI) / 180, (-45 * Math.PI) / 180];
  ctx.strokeStyle = '#fff';
  ctx.lineWidth = 3;
  ctx.lineCap = 'butt';
  for (const radius of [11.3, 6.9]) {
    ctx.beginPath();
    ctx.arc(x, y, radius, from, to);
    ctx.stroke();
  }
  ctx.beginPath();
  // Starting at the middle turns the arc into a wedge, which the fill closes.
  ctx.moveTo(x, y);
  ctx.arc(x, y, 3.6, from, to);
  ctx.fillStyle = '#fff';
  ctx.fill();
  battery(p, {
    body: [d.W - 63, 25.7, 24.7, 13.6, 4.3],
    cap: [d.W - 63 + 25.4, 30.1, 1.9, 4.7, 0.9],
    capAlpha: 0.5,
    empty: 0.35,
    digits: { f: 'sf', size: 10.5, w: 700, track: 0 },
    baseline: 36.2,
    onEmpty: '#fff',
    onFill: '#000',
    low: '#ff3b30',
    charging: '#34c759',
  });
}

function androidStatusIcons(p: OverlayPaint) {
  const { ctx } = p;
  for (const [bar, height] of [4.7, 7.5, 9.9, 11.9].entries()) {
    // The heights are used as they stand, while the other measures go through `px`.
    fillRr(ctx, '#fff', px(815 + 12.67 * bar), px(83.4) - height, px(7), height, px(3.5));
  }
  const [x, y] = [px(897.7), px(80)];
  ctx.strokeStyle = '#fff';
  ctx.lineWidth = px(5);
  ctx.lineCap = 'round';
  for (const radius of [5.33, 9.9]) {
    ctx.beginPath();
    ctx.arc(x, y, radius, (-140 * Math.PI) / 180, (-40 * Math.PI) / 180);
    ctx.stroke();
  }
  fillCircle(ctx, '#fff', x, y, px(4));
  battery(p, {
    body: [px(935), px(51), px(63), px(34), px(8.4)],
    cap: [px(1001), px(60), px(4), px(16), px(1.5)],
    capAlpha: 0.55,
    empty: 0.55,
    digits: { f: 'yt', size: 12, w: 700 },
    baseline: px(79.3),
    onEmpty: '#333',
    onFill: '#333',
    low: '#ff0e01',
    charging: '#18cc47',
  });
}

type RoundRect = readonly [x: number, y: number, w: number, h: number, r: number];

/**
 * What differs between the two phones' batteries; the order of the drawing is the same for both.
 */
interface BatteryLook {
  body: RoundRect;
  cap: RoundRect;
  capAlpha: number;
  /** Opacity of what is used up. */
  empty: number;
  digits: Omit<OverlayTextStyle, 'color'>;
  baseline: number;
  /** Colour of the digits over what is used up, and over what is left. */
  onEmpty: string;
  onFill: string;
  low: string;
  charging: string;
}

/**
 * Writes the digits twice: first over the whole body in `onEmpty`, then clipped to the level in
 * `onFill`. A digit that the level's edge runs through thus changes colour right at that edge.
 */
function battery(p: OverlayPaint, look: BatteryLook) {
  const { ctx, status } = p;
  const [x, y, w, h] = look.body;
  // Any charge above zero shows at least a sliver: with a width of 24.7, 3 % would be 0.74 and
  // becomes 1.2, while 50 % is 12.35.
  const level = status.battery === 0 ? 0 : Math.max(1.2, (w * status.battery) / 100);
  const digits = (color: string) =>
    text(p, String(status.battery), x + w / 2, look.baseline, { ...look.digits, color }, 'center', KEPT);
  ctx.save();
  ctx.globalAlpha = look.capAlpha;
  fillRr(ctx, '#fff', ...look.cap);
  ctx.globalAlpha = look.empty;
  fillRr(ctx, '#fff', ...look.body);
  // Back to full opacity, or the level and the digits would be as faint as the used-up part.
  ctx.globalAlpha = 1;
  // Clipping to the body gives the plain rectangle of the level its round corners. The later clip
  // narrows this one further, and both last until `restore`.
  rr(ctx, ...look.body);
  ctx.clip();
  ctx.fillStyle = { charging: look.charging, low: look.low, normal: '#fff' }[batteryState(status)];
  ctx.fillRect(x, y, level, h);
  digits(look.onEmpty);
  ctx.beginPath();
  ctx.rect(x, y, level, h);
  ctx.clip();
  digits(look.onFill);
  ctx.restore();
}

/** The bar at the very bottom, by which a phone is swiped away from its app. */
export function gesturePill({ ctx, d }: OverlayPaint) {
  // Measured from the bottom edge, which leaves 8 points free below the bar here and 8.5 on
  // Android.
  if (ios(d)) fillRr(ctx, '#fff', (d.W - 134) / 2, d.H - 13, 134, 5, 2.5);
  else fillRr(ctx, '#fff', (d.W - 108) / 2, d.H - 12.5, 108, 4, 2);
}

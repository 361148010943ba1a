import { ios, PX } from '../geometry/phones.ts';
import type { Context, OverlayPaint } from './paint.ts';

/** Colour, offsets and blur; the lengths in pixels of the measured screen. */
export type OverlayShadow = readonly [color: string, x: number, y: number, blur: number];

export interface OverlayTextStyle {
  /** The typeface. */
  f: keyof typeof FONT;
  size: number;
  w: number;
  color: string;
  /** Weight and colour of hashtags and mentions. */
  tagW?: number;
  tagColor?: string;
  shadow?: OverlayShadow;
  /** Letter spacing as a share of the size. */
  track?: number;
  stretch?: CanvasFontStretch;
}

/** Under names of their own, so that neither a caption's font nor one of this computer takes their place. */
export const FONT = {
  tt: 'Overlay TikTok Sans',
  tt84: 'Overlay TikTok Sans 84',
  tt86: 'Overlay TikTok Sans 86',
  yt: 'Overlay Roboto',
  ig: 'Overlay IG UI',
  sf: 'Overlay SF Pro',
} as const;

/** The last one comes with the page, for computers that have none. */
const EMOJI = '"Apple Color Emoji", "Segoe UI Emoji", "Noto Color Emoji", Twemoji';

/** Letter spacing of the iPhone's typeface, in points. */
const SF_TRACK = [
  [10, 0.12],
  [11, 0.06],
  [12, 0],
  [13, -0.08],
  [14, -0.15],
  [15, -0.23],
  [16, -0.31],
  [17, -0.43],
  [20, -0.45],
  [22, -0.26],
  [24, 0.07],
  [28, 0.38],
] as const;

export function sfTrack(size: number): number {
  const next = SF_TRACK.findIndex(([from]) => from >= size);
  const [above, below] = [SF_TRACK.at(next), SF_TRACK[next - 1]];
  if (!above || !below || next < 0) return above?.[1] ?? 0;
  return below[1] + ((above[1] - below[1]) * (size - below[0])) / (above[0] - below[0]);
}

export function setFont(p: OverlayPaint, ctx: Context, st: OverlayTextStyle, isTag = false) {
  const spacing = st.track === undefined ? (st.f === 'sf' ? sfTrack(st.size) : 0) : st.track * st.size;
  ctx.textRendering = 'geometricPrecision';
  ctx.font = `${(isTag && st.tagW) || st.w} ${st.size}px "${FONT[st.f]}", ${EMOJI}`;
  ctx.letterSpacing = `${spacing}px`;
  ctx.wordSpacing = st.f === 'tt' && ios(p.d) ? '0.8px' : '0px';
  ctx.fontStretch = st.stretch ?? 'normal';
}

/** Shadows don't follow the canvas's scale. */
export function shadow(ctx: Context, given: OverlayShadow | undefined) {
  if (!given) return;
  const [color, x, y, blur] = given;
  const scale = ctx.getTransform().a / PX;
  ctx.shadowColor = color;
  ctx.shadowOffsetX = x * scale;
  ctx.shadowOffsetY = y * scale;
  ctx.shadowBlur = (1.15 * blur + 1) * scale;
}

/** A shadow all around, whose blur is given in points. */
export const iosShadow = (color: string, blur: number): OverlayShadow => [color, 0, 0, (blur * PX - 1) / 1.15];

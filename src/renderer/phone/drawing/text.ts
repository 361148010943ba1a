import type { Context, OverlayPaint } from './paint.ts';
import { rr } from './shapes.ts';
import { type OverlayTextStyle, setFont, shadow } from './text-style.ts';

const TAGS = /[#@][^\s#@]*/g;

interface Run {
  readonly text: string;
  readonly isTag: boolean;
}

/** The pieces of a text that are drawn alike. */
function runsOf(s: string, st: OverlayTextStyle): Run[] {
  if (!st.tagW && !st.tagColor) return [{ text: s, isTag: false }];
  const runs: Run[] = [];
  let end = 0;
  for (const { 0: tag, index } of s.matchAll(TAGS)) {
    runs.push({ text: s.slice(end, index), isTag: false }, { text: tag, isTag: true });
    end = index + tag.length;
  }
  return [...runs, { text: s.slice(end), isTag: false }].filter(({ text }) => text);
}

function runWidth(p: OverlayPaint, { text, isTag }: Run, st: OverlayTextStyle, ctx: Context) {
  setFont(p, ctx, st, isTag);
  return ctx.measureText(text).width;
}

/** The width of a text as it is drawn. */
export const tw = (p: OverlayPaint, s: string, st: OverlayTextStyle, ctx = p.ctx) =>
  runsOf(s, st).reduce((sum, run) => sum + runWidth(p, run, st, ctx), 0);

interface TextOptions {
  /** Another canvas than the phone's. */
  ctx?: Context;
  /** A word of the app itself, which no bar takes the place of. */
  always?: boolean;
}
export const KEPT: TextOptions = { always: true };

/** Draws a text on its baseline, or the bar that stands in for it. Answers its width. */
export function text(
  p: OverlayPaint,
  s: string,
  x: number,
  y: number,
  st: OverlayTextStyle,
  align: 'left' | 'center' | 'right' = 'left',
  { ctx = p.ctx, always = false }: TextOptions = {},
): number {
  if (!s) return 0;
  ctx.save();
  const width = tw(p, s, st, ctx);
  let left = x - { left: 0, center: width / 2, right: width }[align];
  if (p.look.text === 'bars' && !always) {
    rr(ctx, left, y - 0.66 * st.size, width, 0.6 * st.size, 0.3 * st.size);
    ctx.fillStyle = 'rgba(255,255,255,.82)';
    ctx.fill();
  } else {
    shadow(ctx, st.shadow);
    for (const run of runsOf(s, st)) {
      const across = runWidth(p, run, st, ctx);
      ctx.fillStyle = (run.isTag && st.tagColor) || st.color;
      ctx.fillText(run.text, left, y);
      left += across;
    }
  }
  ctx.restore();
  return width;
}

function fontBox(p: OverlayPaint, st: OverlayTextStyle) {
  setFont(p, p.ctx, st);
  const { fontBoundingBoxAscent, fontBoundingBoxDescent } = p.ctx.measureText('Hg');
  return { ascent: fontBoundingBoxAscent, descent: fontBoundingBoxDescent };
}

/** The baseline on which a line stands in the middle of a row. */
export function rowBase(p: OverlayPaint, top: number, h: number, st: OverlayTextStyle): number {
  const { ascent, descent } = fontBox(p, st);
  return top + (h - ascent - descent) / 2 + ascent;
}

/** The baseline on which a line stands around a middle. */
export const middleBase = (p: OverlayPaint, middle: number, st: OverlayTextStyle) => rowBase(p, middle, 0, st);

import type { ProjectSettings } from '../project/settings.ts';
import { AS_IT_IS, TO_BT709 } from './filter-texts.ts';
import { covering, cropTo, type Fit, type Size } from './framing.ts';
import { even } from './numbers.ts';

/** Filter statements of which the last one still waits for more filters and its label. */
export interface OpenGraph {
  done: string[];
  open: string;
}

/** Images come in RGB, and may all be transparent. */
export interface SourceKind {
  isImage: boolean;
  isTransparent: boolean;
}

/** What fills the area around a picture: filters that make it small, and one that brings it to its size. */
interface Background {
  small: string;
  scaled: (size: Size) => string;
}

/**
 * A picture in its place, over what fills the rest of the area: a colour, or the picture itself, blurred. Without a
 * fit the fill is all there is.
 */
export function filledPicture(
  input: string,
  name: string,
  { fill, fillColor }: Pick<ProjectSettings, 'fill' | 'fillColor'>,
  fit: Fit | undefined,
  area: Size,
  { isImage, isTransparent }: SourceKind,
): OpenGraph {
  const isColour = fill === 'color';
  const colours = isColour || isImage ? `:${TO_BT709},${AS_IT_IS}` : '';
  const background: Background = {
    small: isColour ? `scale=2:2,format=rgb24,drawbox=c=${fillColor}:t=fill` : blurred(area, isTransparent),
    scaled: ({ width, height }) => `scale=${width}:${height}${colours}`,
  };
  if (!fit) return { done: [], open: `${input}${background.small},${background.scaled(area)}` };
  if (isImage)
    return laidOver(input, name, { ...fit, filters: `${fit.filters}:${TO_BT709},${AS_IT_IS}` }, area, background);
  if (isTransparent) return laidOver(input, name, fit, area, background);

  const isWide = fit.width === area.width;
  const isTall = fit.height === area.height;
  // The quickest way; but padding knows BT.601 only, which greys alone do not show.
  if ((isWide && isTall) || (isColour && /^#(..)\1\1$/i.test(fillColor))) {
    const padding = `pad=${area.width}:${area.height}:${fit.x}:${fit.y}:color=${fillColor}`;
    return { done: [], open: `${input}${fit.filters},${padding}` };
  }
  return (isWide || isTall ? betweenBars : laidOver)(input, name, fit, area, background);
}

function laidOver(input: string, name: string, fit: Fit, area: Size, { small, scaled }: Background): OpenGraph {
  return {
    done: [
      `${input}split=2[bg${name}][fg${name}]`,
      `[bg${name}]${small},${scaled(area)}[bgs${name}]`,
      `[fg${name}]${fit.filters}[fgs${name}]`,
    ],
    open: `[bgs${name}][fgs${name}]overlay=${fit.x}:${fit.y}:alpha=straight`,
  };
}

/** A picture from edge to edge needs no background behind it: bars beside it take half the time. */
function betweenBars(input: string, name: string, fit: Fit, area: Size, { small, scaled }: Background): OpenGraph {
  const isWide = fit.width === area.width;
  const [length, start] = isWide ? [area.height, fit.y] : [area.width, fit.x];
  const end = start + (isWide ? fit.height : fit.width);
  const strips = [
    { from: 0, to: start, isBar: true, label: `[b${name}]` },
    { from: start, to: end, isBar: false, label: `[fgs${name}]` },
    { from: end, to: length, isBar: true, label: `[e${name}]` },
  ].filter(({ from, to }) => to > from);
  const bars = strips.filter(({ isBar }) => isBar);
  return {
    done: [
      `${input}split=2[bg${name}][fg${name}]`,
      `[fg${name}]${fit.filters}[fgs${name}]`,
      `[bg${name}]${small},split=${bars.length}${bars.map((_, index) => `[bg${name}_${index}]`).join('')}`,
      ...bars.map(({ from, to, label }, index) => {
        const [first, last] = [from / length, to / length];
        const part = cropTo(isWide ? [0, first, 1, last] : [first, 0, last, 1]);
        const size = isWide ? { ...area, height: to - from } : { ...area, width: to - from };
        return `[bg${name}_${index}]${part},${scaled(size)}${label}`;
      }),
    ],
    open: `${strips.map(({ label }) => label).join('')}${isWide ? 'vstack' : 'hstack'}=inputs=${strips.length}`,
  };
}

/** Solid, the picture counts as not multiplied again: FFmpeg 9 would convert all that is drawn with it later. */
const OVER_BLACK = 'format=gbrap,premultiply=inplace=1,format=gbrp,format=gbrap,unpremultiply=inplace=1,format=gbrp';

/** At an eighth of the size, where one thread beats the waiting for several. */
function blurred({ width, height }: Size, isTransparent: boolean): string {
  const cover = covering({ width: even(width / 8), height: even(height / 8) });
  const format = isTransparent ? OVER_BLACK : 'format=yuv444p';
  return `${cover},${format},gblur=sigma=12:threads=1,eq=saturation=1.25`;
}

import type { ProjectSettings } from '../project/settings.ts';
import { TO_BT709 } from './filter-texts.ts';
import type { Fit, Size } from './framing.ts';
import { even } from './numbers.ts';

/** Filter statements of which the last one still waits for more filters and its label. */
export interface OpenGraph {
  done: string[];
  open: string;
}

type Fill = Pick<ProjectSettings, 'fill' | 'fillColor'>;

/**
 * A picture in its place, over what fills the rest of the area: a colour, or the picture itself, blurred. Without a
 * fit the fill is all there is.
 */
export function filledPicture(
  input: string,
  name: string,
  { fill, fillColor }: Fill,
  fit: Fit | undefined,
  area: Size,
  isImage: boolean,
): OpenGraph {
  const { width, height } = area;
  const isGrey = /^#(..)\1\1$/i.test(fillColor);
  // The quick way; but padding knows BT.601 only, which greys alone do not show. Images may be transparent.
  if (fit && !isImage && (fit.covers || (fill === 'color' && isGrey))) {
    const [x, y] = fit.place === 'centre' ? ['(ow-iw)/2', '(oh-ih)/2'] : [fit.place.x, fit.place.y];
    return { done: [], open: `${input}${fit.filters},pad=${width}:${height}:${x}:${y}:color=${fillColor}` };
  }

  const colour = `scale=2:2,format=rgb24,drawbox=c=${fillColor}:t=fill,scale=${width}:${height}:${TO_BT709}`;
  const background = fill === 'color' ? colour : blurred(area, isImage);
  if (!fit) return { done: [], open: `${input}${background}` };
  const [x, y] = fit.place === 'centre' ? ['(W-w)/2', '(H-h)/2'] : [fit.place.x, fit.place.y];
  return {
    done: [
      `${input}split=2[bg${name}][fg${name}]`,
      `[bg${name}]${background}[bgs${name}]`,
      `[fg${name}]${fit.filters}${isImage ? `:${TO_BT709}` : ''}[fgs${name}]`,
    ],
    open: `[bgs${name}][fgs${name}]overlay=${x}:${y}:alpha=straight`,
  };
}

/** At an eighth of the size, where one thread beats the waiting for several. */
function blurred({ width, height }: Size, isImage: boolean): string {
  const small = `${even(width / 8)}:${even(height / 8)}`;
  const cover = `scale=${small}:force_original_aspect_ratio=increase,crop=${small}`;
  const format = isImage ? 'format=gbrap,premultiply=inplace=1,format=gbrp' : 'format=yuv444p';
  const enlarge = `scale=${width}:${height}${isImage ? `:${TO_BT709}` : ''}`;
  return `${cover},${format},gblur=sigma=12:threads=1,eq=saturation=1.25,${enlarge}`;
}

import { type CropBox, isCropped } from '../project/crop.ts';
import { decimal, even } from './numbers.ts';

export interface Size {
  width: number;
  height: number;
}

/** How a source picture is cut and scaled for an area of the output, and where it stands there. */
export interface Fit extends Size {
  filters: string;
  /** Pixels from the area's top left corner. */
  x: number;
  y: number;
}

const share = (value: number) => decimal(Math.min(1, Math.max(0, value)), 5);

/**
 * Cuts out a part given in shares of the picture. Parts too small for a pixel keep two, where there are as many: FFmpeg
 * refuses none.
 */
function cut(x: number, y: number, w: number, h: number): string {
  const size = (whole: string, part: number) => `min(${whole}\\,max(2\\,${whole}*${share(part)}))`;
  return `crop=w=${size('iw', w)}:h=${size('ih', h)}:x=iw*${share(x)}:y=ih*${share(y)}`;
}

export function cropTo([left, top, right, bottom]: CropBox): string {
  return cut(left, top, right - left, bottom - top);
}

/** The start of a statement: the input, and its crop when it has one. */
export function croppedInput(input: string, crop: CropBox | undefined): string {
  return isCropped(crop) ? `${input}${cropTo(crop)},` : input;
}

/** Fills a size with as much of the middle of a picture as it holds. */
export function covering({ width, height }: Size): string {
  const part = `w=min(iw\\,ih*${width}/${height}):h=min(ih\\,iw*${height}/${width})`;
  return `crop=${part},scale=${width}:${height}`;
}

/** The whole picture in the middle of the area, at its size there. */
export function centredFit(w: number, h: number, area: Size): Fit {
  const size = { width: even(w), height: even(h) };
  const margin = (whole: number, part: number) => Math.floor((whole - part) / 4) * 2;
  const place = { x: margin(area.width, size.width), y: margin(area.height, size.height) };
  return { filters: covering(size), ...size, ...place };
}

/** A picture's rectangle in pixels of the area. Only the part that shows is scaled; without one there is no fit. */
export function placedFit(left: number, top: number, w: number, h: number, area: Size): Fit | undefined {
  const x0 = Math.max(0, left);
  const y0 = Math.max(0, top);
  const x1 = Math.min(area.width, left + w);
  const y1 = Math.min(area.height, top + h);
  if (x1 <= x0 || y1 <= y0) return undefined;
  const shown = { width: Math.max(2, x1 - x0), height: Math.max(2, y1 - y0) };
  const scaled = { width: even(shown.width), height: even(shown.height) };
  const part = cut((x0 - left) / w, (y0 - top) / h, shown.width / w, shown.height / h);
  return {
    filters: `${part},scale=${scaled.width}:${scaled.height}`,
    ...scaled,
    x: Math.floor(x0 / 2) * 2,
    y: Math.floor(y0 / 2) * 2,
  };
}

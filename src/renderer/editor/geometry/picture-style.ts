import type { CSSProperties } from 'react';
import type { Rect } from '../../../shared/facecams/geometry.ts';
import { type CropBox, croppedAspect, FULL_CROP, isCropped } from '../../../shared/project/crop.ts';

const percent = (value: number) => `${value}%`;

/** Places an element on a rectangle of its container. */
export const percentRect = ({ x, y, w, h }: Rect) => ({
  left: percent(x),
  top: percent(y),
  width: percent(w),
  height: percent(h),
});

const placed = (rect: Rect): CSSProperties => ({ position: 'absolute', ...percentRect(rect), maxWidth: 'none' });

/** Where the whole source lies when its kept part fills the rectangle. */
export function uncroppedRect({ x, y, w, h }: Rect, [left, top, right, bottom]: CropBox = FULL_CROP): Rect {
  const whole = { w: w / (right - left), h: h / (bottom - top) };
  return { x: x - left * whole.w, y: y - top * whole.h, ...whole };
}

/** Puts the kept part of a picture on a rectangle of its container. */
export function pictureStyle(rect: Rect, crop?: CropBox): CSSProperties {
  const place = placed(uncroppedRect(rect, crop));
  if (!isCropped(crop)) return { ...place, objectFit: 'contain' };
  const [left, top, right, bottom] = crop;
  const insets = [top, 1 - right, 1 - bottom, left].map((share) => percent(share * 100)).join(' ');
  return { ...place, objectFit: 'fill', clipPath: `inset(${insets})` };
}

/** Where the whole source lies when its kept part covers the frame. */
export function coverRect(sourceAspect: number | undefined, frameRatio: number, crop: CropBox | undefined): Rect {
  const kept = croppedAspect(sourceAspect ?? frameRatio, crop);
  const w = kept > frameRatio ? (100 * kept) / frameRatio : 100;
  const h = kept > frameRatio ? 100 : (100 * frameRatio) / kept;
  return uncroppedRect({ x: 50 - w / 2, y: 50 - h / 2, w, h }, crop);
}

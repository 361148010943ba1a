import { z } from 'zod';
import { clamp } from '../clamp.ts';
import { Share } from './fields.ts';

/** Left, top, right and bottom edge of the part in view, as shares of the source picture. */
export const CropSchema = z.tuple([Share, Share, Share, Share]);
export type CropBox = z.infer<typeof CropSchema>;

export const FULL_CROP: CropBox = [0, 0, 1, 1];

/** The least width and height of a crop box. */
export const MIN_CROP = 0.05;

const NEAR = 0.000001;

export function isCropped(crop: CropBox | undefined): crop is CropBox {
  if (!crop) return false;
  const [left, top, right, bottom] = crop;
  return left > NEAR || top > NEAR || right < 1 - NEAR || bottom < 1 - NEAR;
}

/** Width by height of the part in view. */
export function croppedAspect(sourceAspect: number, [left, top, right, bottom]: CropBox = FULL_CROP): number {
  return (sourceAspect * (right - left)) / (bottom - top);
}

/** A valid box for any four numbers; where two edges come too close, the far one gives way. */
export function clampCrop([left, top, right, bottom]: CropBox): CropBox {
  const x = clamp(left, 0, 1 - MIN_CROP);
  const y = clamp(top, 0, 1 - MIN_CROP);
  return [x, y, clamp(right, x + MIN_CROP, 1), clamp(bottom, y + MIN_CROP, 1)];
}

/** The box to keep on an item; the whole picture is kept as no crop at all. */
export function storedCrop(crop: CropBox): CropBox | undefined {
  return isCropped(crop) ? crop : undefined;
}

export const CROP_HANDLES = ['nw', 'n', 'ne', 'e', 'se', 's', 'sw', 'w'] as const;
export type CropHandle = (typeof CROP_HANDLES)[number] | 'move';

/** The box after its handle was dragged by shares of the picture, counted from where the drag began. */
export function dragCrop(start: CropBox, handle: CropHandle, dx: number, dy: number, least = MIN_CROP): CropBox {
  const [left, top, right, bottom] = start;
  if (handle === 'move') {
    const x = clamp(dx, -left, 1 - right);
    const y = clamp(dy, -top, 1 - bottom);
    return [left + x, top + y, right + x, bottom + y];
  }
  return [
    handle.includes('w') ? clamp(left + dx, 0, right - least) : left,
    handle.includes('n') ? clamp(top + dy, 0, bottom - least) : top,
    handle.includes('e') ? clamp(right + dx, left + least, 1) : right,
    handle.includes('s') ? clamp(bottom + dy, top + least, 1) : bottom,
  ];
}

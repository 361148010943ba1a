import { FEEDBACK_PICTURE_SIDE, MAX_FEEDBACK_PICTURE_BYTES } from '../../../shared/system/feedback-limits.ts';

export interface SmallPicture {
  bytes: Uint8Array;
  /** The same as a data address, to show it. */
  url: string;
}

/** Tried in turn until the picture is small enough: a factor for its sides, and the quality of the JPEG. */
const STEPS = [
  [1, 0.85],
  [1, 0.7],
  [0.7, 0.7],
  [0.5, 0.6],
] as const;

const side = (length: number) => Math.max(1, Math.round(length));

/** Never enlarges. */
export function fitWithin(width: number, height: number, longest = FEEDBACK_PICTURE_SIDE) {
  const scale = Math.min(1, longest / Math.max(1, width, height));
  return { width: side(width * scale), height: side(height * scale) };
}

const dataUrl = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error ?? new Error('unreadable'));
    reader.readAsDataURL(file);
  });

function draw(bitmap: ImageBitmap, width: number, height: number, quality: number): Promise<Blob> {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('no drawing surface');
  context.fillStyle = '#fff';
  context.fillRect(0, 0, width, height);
  context.drawImage(bitmap, 0, 0, width, height);
  return canvas.convertToBlob({ type: 'image/jpeg', quality });
}

/** A picture file as a JPEG that is small enough to send, or nothing when that can't be had. */
export async function shrink(file: Blob): Promise<SmallPicture | undefined> {
  let bitmap: ImageBitmap | undefined;
  try {
    bitmap = await createImageBitmap(file);
    const fitted = fitWithin(bitmap.width, bitmap.height);
    for (const [factor, quality] of STEPS) {
      const jpeg = await draw(bitmap, side(fitted.width * factor), side(fitted.height * factor), quality);
      if (jpeg.size > MAX_FEEDBACK_PICTURE_BYTES) continue;
      return { bytes: new Uint8Array(await jpeg.arrayBuffer()), url: await dataUrl(jpeg) };
    }
  } catch {
    // No picture, or none that can be drawn here.
  } finally {
    bitmap?.close();
  }
  return undefined;
}

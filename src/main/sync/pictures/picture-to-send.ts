import { readFile } from 'node:fs/promises';
import { SYNC_IMAGE_MAX_BYTES } from '../../../shared/sync/sync-record.ts';
import { pictureType } from '../../tools/picture-marks.ts';

/** Of the longer side; templates show nothing larger. */
const MOST_PIXELS = 1920;

/** The bytes with which a picture travels; null for what is no picture, or too large even when scaled. */
export async function pictureToSend(path: string): Promise<Buffer | null> {
  const bytes = await readFile(path);
  const type = pictureType(bytes);
  if (!type) return null;
  const sent = (await scaled(bytes, type === 'image/jpeg')) ?? bytes;
  return sent.length <= SYNC_IMAGE_MAX_BYTES ? sent : null;
}

async function scaled(bytes: Buffer, isPhoto: boolean): Promise<Buffer | null> {
  const { default: sharp } = await import('sharp');
  // What this can't read, the other computers' browsers may still show.
  const { width, height } = await sharp(bytes)
    .metadata()
    .catch(() => ({ width: 0, height: 0 }));
  if (Math.max(width, height) <= MOST_PIXELS) return null;
  // The copy loses the mark by which a photo says that it lies on its side.
  const smaller = sharp(bytes).autoOrient().resize({ width: MOST_PIXELS, height: MOST_PIXELS, fit: 'inside' });
  return (isPhoto ? smaller.jpeg({ quality: 90 }) : smaller.png()).toBuffer();
}

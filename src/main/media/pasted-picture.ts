import { createHash, randomUUID } from 'node:crypto';
import { readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join, parse } from 'node:path';
import { pastedPicturesFolder } from '../core/media-folders.ts';
import { renameWithRetry } from '../core/rename-with-retry.ts';
import { translate } from '../core/translate.ts';
import { ensureFolder } from '../tools/own-temp.ts';
import { PICTURE_ENDINGS, pictureType } from '../tools/picture-marks.ts';
import { mediaMessages } from './media-messages.ts';

const MOST_BYTES = 200 * 1024 * 1024;
const UNFINISHED = '.part';

/** Keeps a picture from the clipboard as a file, once however often it is pasted; null when it is no picture. */
export const keepPastedPicture = (bytes: Uint8Array) =>
  keepPicture(bytes, `${translate(mediaMessages.pastedImage)} ${timeNow()}`);

/**
 * FFmpeg reads AVIF since version 7 alone, and leaves out what can be seen through: it gets a PNG of our own; null for a
 * picture that is broken.
 */
export async function keepAvifAsPng(path: string): Promise<string | null> {
  const { default: sharp } = await import('sharp');
  // Of a path it would keep the file open for a while, and Windows lets nobody delete that.
  const png = await readFile(path)
    .then((bytes) => sharp(bytes).png().toBuffer())
    .catch(() => null);
  return png && keepPicture(png, parse(path).name);
}

async function keepPicture(bytes: Uint8Array, name: string): Promise<string | null> {
  const type = pictureType(bytes);
  if (!type || bytes.length > MOST_BYTES) return null;
  const digest = createHash('sha256').update(bytes).digest('hex');
  const folder = await ensureFolder(join(pastedPicturesFolder, digest.slice(0, 32)));
  const kept = (await readdir(folder)).find((file) => !file.endsWith(UNFINISHED));
  if (kept) return join(folder, kept);

  const path = join(folder, `${name}.${PICTURE_ENDINGS[type]}`);
  const unfinished = join(folder, randomUUID() + UNFINISHED);
  try {
    await writeFile(unfinished, bytes);
    await renameWithRetry(unfinished, path);
  } finally {
    // On a full disk each try would leave its part.
    await rm(unfinished, { force: true });
  }
  return path;
}

/** "09.05.30": no system takes colons in the names of files. */
function timeNow(now = new Date()): string {
  const parts = [now.getHours(), now.getMinutes(), now.getSeconds()];
  return parts.map((part) => String(part).padStart(2, '0')).join('.');
}

import { readFile, stat } from 'node:fs/promises';
import { pictureType } from './picture-marks.ts';

/** null for what is no picture, larger than that many bytes or not readable. */
export async function readPicture(path: string, most: number): Promise<Uint8Array | null> {
  try {
    if ((await stat(path)).size > most) return null;
    const bytes = await readFile(path);
    return pictureType(bytes) ? bytes : null;
  } catch {
    return null;
  }
}

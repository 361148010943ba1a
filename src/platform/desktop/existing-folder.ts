import { stat } from 'node:fs/promises';
import { dirname } from 'node:path';

/** The path when it is a folder, else the folder that it is or was in; null when neither is there. */
export async function existingFolder(path: string | undefined): Promise<string | null> {
  if (!path) return null;
  for (const folder of [path, dirname(path)]) {
    const found = await stat(folder).catch(() => null);
    if (found?.isDirectory()) return folder;
  }
  return null;
}

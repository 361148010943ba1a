import { mkdir, mkdtemp } from 'node:fs/promises';
import { join } from 'node:path';
import { ownTempFolder } from '../core/user-data.ts';

/** Answers the folder, once it is there. */
export async function ensureFolder(folder: string): Promise<string> {
  await mkdir(folder, { recursive: true }).catch((error) => {
    if (error.code !== 'ENOENT') throw error;
    // So it says on a drive that takes no changes. The plain call says why the folder can't be made.
    return mkdir(folder);
  });
  return folder;
}

export const ensureOwnTemp = () => ensureFolder(ownTempFolder);

/** A new folder that nobody else uses; the caller removes it. */
export const makeTempFolder = async (prefix: string) => mkdtemp(join(await ensureOwnTemp(), prefix));

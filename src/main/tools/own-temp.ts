import { mkdir, mkdtemp } from 'node:fs/promises';
import { join } from 'node:path';
import { ownTempFolder } from '../core/user-data.ts';

/** Answers the folder, once it is there. */
export async function ensureFolder(folder: string): Promise<string> {
  // On a drive that takes no changes this says that the folder is missing; the plain call says why it can't be made.
  await mkdir(folder, { recursive: true }).catch(() => mkdir(folder));
  return folder;
}

export const ensureOwnTemp = () => ensureFolder(ownTempFolder);

/** A new folder that nobody else uses; the caller removes it. */
export const makeTempFolder = async (prefix: string) => mkdtemp(join(await ensureOwnTemp(), prefix));

import { mkdir, mkdtemp } from 'node:fs/promises';
import { join } from 'node:path';
import { ownTempFolder } from '../core/user-data.ts';

/** Answers the folder, once it is there. */
export async function ensureFolder(folder: string): Promise<string> {
  await mkdir(folder, { recursive: true });
  return folder;
}

export const ensureOwnTemp = () => ensureFolder(ownTempFolder);

/** A new folder that nobody else uses; the caller removes it. */
export const makeTempFolder = async (prefix: string) => mkdtemp(join(await ensureOwnTemp(), prefix));

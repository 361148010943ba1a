import { mkdir, mkdtemp, stat } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { ownTempFolder } from '../core/user-data.ts';

/**
 * Answers the folder, once it is there. Node's own way of making a folder with those around it never ends where the
 * system says that the one around it isn't there either, as in /proc.
 */
export async function ensureFolder(folder: string): Promise<string> {
  const make = () => mkdir(folder).catch(unlessThere);
  const unlessThere = async (error: NodeJS.ErrnoException) => {
    if (!(await stat(folder).catch(() => null))?.isDirectory()) throw error;
  };
  await make().catch(async (error: NodeJS.ErrnoException) => {
    if (error.code !== 'ENOENT' || dirname(folder) === folder) throw error;
    await ensureFolder(dirname(folder));
    await make();
  });
  return folder;
}

export const ensureOwnTemp = () => ensureFolder(ownTempFolder);

/** A new folder that nobody else uses; the caller removes it. */
export const makeTempFolder = async (prefix: string) => mkdtemp(join(await ensureOwnTemp(), prefix));

import { resolve, sep } from 'node:path';
import { openFile, showFile } from '../../platform/desktop/open-outside.ts';
import type { Handlers } from '../core/handlers.ts';
import { capturesFolder } from '../core/user-data.ts';

/** The page may show and open files that Strovia wrote, and no others. */
export const writtenFileHandlers = (
  fileInQueue: (path: string) => Promise<boolean>,
): Handlers<'showFile' | 'openFile'> => ({
  showFile: async (path) => {
    if (isInside(capturesFolder(), path) || (await fileInQueue(path))) await showFile(path);
  },
  openFile: async (path) => {
    if (await fileInQueue(path)) openFile(path);
  },
});

export function isInside(folder: string, path: string): boolean {
  const [outer, inner] = [resolve(folder), resolve(path)];
  return inner === outer || inner.startsWith(outer + sep);
}

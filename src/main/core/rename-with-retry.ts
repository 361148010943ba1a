import { rename } from 'node:fs/promises';

/** Waits, in ms, before each further try. */
const RENAME_WAITS = [10, 20, 40, 80, 150, 250, 400, 600, 800, 1000, 1000];
const LOCKED = ['EPERM', 'EACCES', 'EBUSY'];

/**
 * Gives a file that is whole by now its name. On Windows another program may hold it for a while: virus scanners read
 * whatever is new.
 */
export async function renameWithRetry(from: string, to: string, platform = process.platform, move = rename) {
  let waited = 0;
  for (const wait of [...RENAME_WAITS, null]) {
    try {
      await move(from, to);
      if (waited > 0) console.warn('[json-file]', to, `was locked; saved after ${waited} ms`);
      return;
    } catch (error) {
      const code = (error as NodeJS.ErrnoException).code ?? '';
      if (platform !== 'win32' || !LOCKED.includes(code) || wait === null) {
        if (waited > 0) console.warn('[json-file]', to, `stayed locked (${code}) for ${waited} ms`);
        throw error;
      }
      waited += wait;
      await new Promise((resolve) => setTimeout(resolve, wait));
    }
  }
}

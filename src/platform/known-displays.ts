import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Display } from './displays.ts';

/**
 * The displays of the last start. A window has to be asked for with its place before this start's displays can be
 * read; it moves only when they have changed.
 */
export async function knownDisplays(folder: string): Promise<Display[] | undefined> {
  try {
    return JSON.parse(await readFile(join(folder, 'displays.json'), 'utf8'));
  } catch {
    return undefined;
  }
}

export async function rememberDisplays(folder: string, displays: readonly Display[]) {
  await writeFile(join(folder, 'displays.json'), JSON.stringify(displays)).catch(() => {});
}

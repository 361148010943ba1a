import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { z } from 'zod';
import type { Display } from './chromium/displays.ts';

const bounds = z.object({ x: z.number(), y: z.number(), width: z.number(), height: z.number() });
const displays = z.array(z.object({ bounds, workArea: bounds, scale: z.number(), primary: z.boolean() })).min(1);

/**
 * The displays of the last start. A window has to be asked for with its place before this start's displays can be
 * read; it moves only when they have changed.
 */
export async function knownDisplays(folder: string): Promise<Display[] | undefined> {
  try {
    return displays.parse(JSON.parse(await readFile(join(folder, 'displays.json'), 'utf8')));
  } catch {
    return undefined;
  }
}

export async function rememberDisplays(folder: string, found: readonly Display[]) {
  await writeFile(join(folder, 'displays.json'), JSON.stringify(found)).catch(() => {});
}

import { mkdir, readlink, rm, writeFile } from 'node:fs/promises';
import { hostname } from 'node:os';
import { join } from 'node:path';

/** Browser habits that no switch stops: bubbles, the print view, downloads and private windows. */
const PREFERENCES = {
  translate: { enabled: false },
  credentials_enable_service: false,
  printing: { enabled: false },
  autofill: { profile_enabled: false, credit_card_enabled: false },
  download_restrictions: 3,
  incognito: { mode_availability: 1 },
};

/** Readies the profile for a start. The browser keeps the preferences that it once had. */
export async function prepareProfile(folder: string): Promise<void> {
  await mkdir(join(folder, 'Default'), { recursive: true, mode: 0o700 });
  try {
    await writeFile(join(folder, 'Default', 'Preferences'), JSON.stringify(PREFERENCES), { flag: 'wx' });
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error;
  }
  await removeForeignLock(join(folder, 'SingletonLock'));
}

/**
 * The browser's own lock names this computer. After a crash and a change of that name the browser would take the
 * profile for one in use elsewhere, and only say so.
 */
async function removeForeignLock(lock: string) {
  const holder = await readlink(lock).catch(() => undefined);
  if (holder && !holder.startsWith(`${hostname()}-`)) await rm(lock);
}

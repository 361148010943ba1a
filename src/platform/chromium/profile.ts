import { mkdir, writeFile } from 'node:fs/promises';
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

/** Writes down a new profile's preferences; the browser keeps those of an old one. */
export async function prepareProfile(folder: string): Promise<void> {
  await mkdir(join(folder, 'Default'), { recursive: true, mode: 0o700 });
  try {
    await writeFile(join(folder, 'Default', 'Preferences'), JSON.stringify(PREFERENCES), { flag: 'wx' });
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error;
  }
}

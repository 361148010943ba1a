import type { SettingsPatch } from '../../shared/settings/app-settings.ts';

/** Asks for the folder that renders go to, and keeps the answer; the dialog may also be cancelled. */
export async function chooseOutputFolder(title: string, now: string, update: (patch: SettingsPatch) => void) {
  try {
    const outputFolder = await strovia.chooseFolder({ title, defaultPath: now });
    if (outputFolder) update({ outputFolder });
  } catch (error) {
    console.error('[settings] no folder could be chosen', error);
  }
}

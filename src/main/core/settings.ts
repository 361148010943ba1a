import { isRecord } from '../../shared/repair.ts';
import { type AppSettings, applySettingsPatch, defaultSettings } from '../../shared/settings/app-settings.ts';
import { settingsFromFile } from '../../shared/settings/settings-file.ts';
import { keepDamaged, readJsonFile, writeJsonFile } from './json-file.ts';

/** settings.json: read once at start, changed only here. */
let file = '';
let current: AppSettings | null = null;
/** What is on disk, to go back to when a change could not be saved. */
let saved: AppSettings | null = null;
const changeListeners = new Set<() => void>();
const savedListeners = new Set<(settings: AppSettings) => void>();

/** Fails only when the document is there and cannot be read; whatever it holds gives valid settings. */
export async function loadSettings(path: string, outputFolder: string): Promise<AppSettings> {
  const raw = await readJsonFile(path);
  if (raw !== undefined && !isRecord(raw)) await keepDamaged(path);
  file = path;
  current = settingsFromFile(raw, defaultSettings(outputFolder, false, false));
  saved = current;
  return current;
}

export function currentSettings(): AppSettings {
  if (!current) throw new Error('settings used before loadSettings()');
  return current;
}

/** Applies a change at once and saves it; one that cannot be saved is taken back, unless a later one replaced it. */
export async function changeSettings(patch: unknown): Promise<AppSettings> {
  const settings = applySettingsPatch(currentSettings(), patch);
  current = settings;
  tell(changeListeners, undefined);
  try {
    await writeJsonFile(file, settings);
  } catch (error) {
    if (current === settings) {
      current = saved;
      tell(changeListeners, undefined);
    }
    throw error;
  }
  saved = settings;
  tell(savedListeners, settings);
  return settings;
}

/** Called after every change, before it is saved, and again when a change is taken back. */
export const onSettingsChange = (listener: () => void) => {
  changeListeners.add(listener);
};

export const onSettingsSaved = (listener: (settings: AppSettings) => void) => {
  savedListeners.add(listener);
};

function tell<Value>(listeners: Set<(value: Value) => void>, value: Value) {
  for (const listener of listeners) {
    try {
      listener(value);
    } catch (error) {
      console.error("[settings] a change's listener failed", error);
    }
  }
}

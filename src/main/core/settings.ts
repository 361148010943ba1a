import { applySettingsPatch, defaultSettings } from '../../shared/settings/app-settings.ts';
import { BUILT_IN_THEMES } from '../../shared/settings/choices.ts';
import { settingsFromFile } from '../../shared/settings/settings-file.ts';
import { devSetting } from '../dev-settings.ts';
import { createDocument } from './document.ts';

let file = '';
let outputFolder = '';

/** settings.json: read once at start, changed only here. */
const settings = createDocument(
  () => file,
  (raw) => settingsFromFile(raw, { ...defaultSettings(outputFolder, false, false), ...themeOfNewProfiles() }),
);

function themeOfNewProfiles() {
  const theme = BUILT_IN_THEMES.find((name) => name === devSetting('STROVIA_THEME'));
  return theme && { theme };
}

/** Fails only when the document is there and cannot be read; whatever it holds gives valid settings. */
export function loadSettings(path: string, defaultOutputFolder: string) {
  file = path;
  outputFolder = defaultOutputFolder;
  return settings.load();
}

export const currentSettings = settings.now;

export const changeSettings = (patch: unknown) => settings.change((now) => applySettingsPatch(now, patch));

/** Called after every change, before it is saved, and again when a change is taken back. */
export const onSettingsChange = settings.onChange;

export const onSettingsSaved = settings.onSaved;

import { isRecord, repairFields } from '../repair.ts';
import { type AppSettings, SETTINGS_VERSION, SettingsFieldsSchema } from './app-settings.ts';
import { BUILT_IN_THEMES, type BuiltInTheme, THEME_ACCENTS } from './choices.ts';
import { repairOverlayDetails } from './overlay-details.ts';
import { repairOverlayLook } from './overlay-look.ts';
import { cleanShortcuts } from './shortcuts.ts';

type Stored = Record<string, unknown>;

/** The settings that a stored document stands for, whatever it holds: each bad key takes its own default. */
export function settingsFromFile(raw: unknown, defaults: AppSettings): AppSettings {
  const stored = migrateSettings(raw);
  const isNew = Object.keys(stored).length === 0;
  const { version: _, ...fallbacks } = defaults;
  return {
    version: SETTINGS_VERSION,
    // Computers from before there was a choice keep the layout they know.
    ...repairFields(SettingsFieldsSchema, stored, {
      ...fallbacks,
      editorLayout: isNew ? defaults.editorLayout : 'standard',
    }),
    shortcuts: cleanShortcuts(stored.shortcuts),
    overlayLook: repairOverlayLook(stored.overlayLook),
    overlayDetails: repairOverlayDetails(stored.overlayDetails),
    ...themeFromFile(stored, isNew ? defaults.theme : 'glint'),
  };
}

function migrateSettings(raw: unknown): Stored {
  if (!isRecord(raw)) return {};
  const stored = { ...raw };
  const version = stored.version === undefined ? 1 : stored.version;
  if (version === 1 && stored.clipReceiptSeconds === 0) stored.clipReceiptSeconds = 30;
  const known = typeof version === 'number' ? version : 1;
  if (known < 3 && stored.pictureInPicture === false) stored.pictureInPicture = true;
  return stored;
}

/** Appearance settings from before there were themes; their look lives on as "glint". */
const OLD_APPEARANCE = [
  'buttonStyle',
  'glint',
  'hoverAnimation',
  'rowStyle',
  'choiceStyle',
  'switchStyle',
  'sliderStyle',
  'dropdownStyle',
];

function builtIn(name: unknown): BuiltInTheme | null {
  if (name === 'original') return 'glint';
  return BUILT_IN_THEMES.find((theme) => theme === name) ?? null;
}

const isAccent = (value: unknown): value is string | null => SettingsFieldsSchema.shape.accent.safeParse(value).success;

function themeFromFile(stored: Stored, fallback: BuiltInTheme): Pick<AppSettings, 'theme' | 'accent'> {
  const accent = isAccent(stored.accent) ? stored.accent : null;
  if (!('theme' in stored) && OLD_APPEARANCE.some((key) => key in stored)) return { theme: 'glint', accent };
  const theme = builtIn(stored.theme);
  if (theme) return { theme, accent };
  return customTheme(stored) ?? { theme: fallback, accent };
}

/** A theme that the user once made is now the built-in one under it, with the user's accent. */
function customTheme({ theme: id, customThemes }: Stored) {
  if (typeof id !== 'string' || !Array.isArray(customThemes)) return null;
  const custom = customThemes.find(
    (entry) => isRecord(entry) && entry.id === id && isAccent(entry.accent) && typeof entry.basedOn === 'string',
  );
  const theme = builtIn(custom?.basedOn);
  return theme && { theme, accent: custom.accent === THEME_ACCENTS[theme] ? null : custom.accent };
}

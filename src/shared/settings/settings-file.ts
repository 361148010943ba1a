import { isRecord, repairFields, type Understood } from '../repair.ts';
import { type AppSettings, SETTINGS_VERSION, SettingsFieldsSchema } from './app-settings.ts';
import { BUILT_IN_THEMES, type BuiltInTheme, THEME_ACCENTS } from './choices.ts';
import { repairOverlayDetails } from './overlay-details.ts';
import { repairOverlayLook } from './overlay-look.ts';
import { cleanShortcuts } from './shortcuts.ts';

type Stored = Record<string, unknown>;

/** The settings that a stored document stands for, whatever it holds: each bad key takes its own default. */
export function settingsFromFile(raw: unknown, defaults: AppSettings): Understood<AppSettings> {
  const stored = migrateSettings(raw);
  const isNew = Object.keys(stored).length === 0;
  const { version: _, ...fallbacks } = defaults;
  const value: AppSettings = {
    version: SETTINGS_VERSION,
    // Computers from before there was a choice keep the layout and the look they know.
    ...repairFields(SettingsFieldsSchema, stored, {
      ...fallbacks,
      ...(!isNew && { editorLayout: 'standard', theme: 'glint' }),
    }),
    shortcuts: cleanShortcuts(stored.shortcuts),
    overlayLook: repairOverlayLook(stored.overlayLook),
    overlayDetails: repairOverlayDetails(stored.overlayDetails),
  };
  const { shortcuts = {}, ...others } = stored;
  return { value, isWhole: isRecord(raw) && isSame(value.shortcuts, shortcuts) && keeps(value, others) };
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** Whether nothing that was stored is lost in what was read. Fields that were given up are no loss. */
function keeps(read: unknown, stored: unknown): boolean {
  if (!isRecord(read)) return isSame(read, stored);
  if (!isRecord(stored)) return false;
  return Object.keys(stored).every((key) => !Object.hasOwn(read, key) || keeps(read[key], stored[key]));
}

function migrateSettings(raw: unknown): Stored {
  if (!isRecord(raw) || Object.keys(raw).length === 0) return {};
  const stored: Stored = { ...raw, ...migrateTheme(raw), version: SETTINGS_VERSION };
  const version = raw.version === undefined ? 1 : raw.version;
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

function migrateTheme(stored: Stored): Partial<Pick<AppSettings, 'theme' | 'accent'>> {
  const isOldLook = !('theme' in stored) && OLD_APPEARANCE.some((key) => key in stored);
  if (isOldLook || stored.theme === 'original') return { theme: 'glint' };
  return customTheme(stored) ?? {};
}

const builtIn = (name: unknown): BuiltInTheme | undefined =>
  name === 'original' ? 'glint' : BUILT_IN_THEMES.find((theme) => theme === name);

const isAccent = (value: unknown): value is string | null => SettingsFieldsSchema.shape.accent.safeParse(value).success;

/** A theme that the user once made is now the built-in one under it, with the user's accent. */
function customTheme({ theme: id, customThemes }: Stored) {
  if (typeof id !== 'string' || builtIn(id) || !Array.isArray(customThemes)) return null;
  const custom = customThemes.find(
    (entry) => isRecord(entry) && entry.id === id && isAccent(entry.accent) && typeof entry.basedOn === 'string',
  );
  const theme = builtIn(custom?.basedOn);
  return theme && { theme, accent: custom.accent === THEME_ACCENTS[theme] ? null : custom.accent };
}

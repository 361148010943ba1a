import { isRecord } from '../../../shared/repair.ts';
import { type SettingsFields, SettingsFieldsSchema } from '../../../shared/settings/app-settings.ts';
import { cleanShortcuts } from '../../../shared/settings/shortcuts.ts';

const SYNC_PREFS = [
  'captureSeconds',
  'afterClip',
  'viewQuality',
  'defaultTemplateId',
  'severalSounds',
  'showUptime',
  'showViewers',
  'showStreamTitle',
  'shortcuts',
  'nameBeforeRender',
  'keepClipCentred',
  'highlightNextAfterClip',
] as const satisfies readonly (keyof SettingsFields)[];
export type SyncPrefs = Partial<Pick<SettingsFields, (typeof SYNC_PREFS)[number]>>;

export const pickSyncPrefs = (settings: SettingsFields): SyncPrefs =>
  Object.fromEntries(SYNC_PREFS.map((key) => [key, settings[key]]));

/** What this release understands of the account's preferences. */
export function readPrefs(data: Record<string, unknown>): SyncPrefs {
  const given = { ...data, ...(data.shortcuts !== undefined && { shortcuts: cleanShortcuts(data.shortcuts) }) };
  const sound = SYNC_PREFS.filter(
    (key) => SettingsFieldsSchema.shape[key].safeParse(given[key as keyof typeof given]).success,
  );
  return Object.fromEntries(sound.map((key) => [key, given[key as keyof typeof given]]));
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** What stands here in the place of preferences that this release doesn't understand whole. */
export function standInsFor(data: unknown, here: SyncPrefs): SyncPrefs {
  if (!isRecord(data)) return {};
  const read = readPrefs(data);
  const missed = SYNC_PREFS.filter((key) => data[key] !== undefined && !isSame(read[key], data[key]));
  return Object.fromEntries(missed.map((key) => [key, here[key]]));
}

/** What was chosen here, over what the account has: a stand-in that is left as it was is no choice. */
export function laidOver(theirs: unknown, here: unknown, standIn: unknown): unknown {
  if (isSame(here, standIn)) return theirs;
  if (!isRecord(here) || !isRecord(standIn) || !isRecord(theirs)) return here;
  const keys = new Set([...Object.keys(theirs), ...Object.keys(here)]);
  return Object.fromEntries([...keys].map((key) => [key, laidOver(theirs[key], here[key], standIn[key])]));
}

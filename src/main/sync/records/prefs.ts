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

const isSame = (one: unknown = null, other: unknown = null) => JSON.stringify(one) === JSON.stringify(other);

/** What stands here in the place of preferences that this release doesn't understand whole: null for one it doesn't know. */
export function standInsFor(data: unknown, here: Readonly<Record<string, unknown>>): Record<string, unknown> {
  if (!isRecord(data)) return {};
  const read: Record<string, unknown> = readPrefs(data);
  const missed = Object.keys(data).filter((key) => !isSame(read[key], data[key]));
  return Object.fromEntries(missed.map((key) => [key, here[key] ?? null]));
}

/** What was chosen here, over what the account has: a stand-in that is left as it was is no choice. */
export function laidOver(theirs: unknown, here: unknown, standIn: unknown): unknown {
  if (isSame(here, standIn)) return theirs;
  if (!isRecord(here) || !isRecord(standIn) || !isRecord(theirs)) return here;
  const keys = new Set([...Object.keys(theirs), ...Object.keys(here)]);
  return Object.fromEntries([...keys].map((key) => [key, laidOver(theirs[key], here[key], standIn[key])]));
}

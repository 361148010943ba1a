import { useSyncExternalStore } from 'react';
import type { AppSettings, SettingsPatch } from '../../shared/settings/app-settings.ts';
import { appearanceOf, applyAppearance } from '../themes/appearance.ts';
import { followAnalyticsSwitch } from './recordings.ts';
import { storeOf } from './store.ts';

/**
 * The settings as the user sees them: what the main process holds, with the changes that are still under way on top,
 * so that no answer takes back what was typed since its question.
 */
const store = storeOf<AppSettings | null>(null);

let stored: AppSettings | null = null;
let underWay: { place: number; patch: SettingsPatch }[] = [];
/** The main process answers each question with all that was sent before it. */
let asked = 0;
let taken = 0;
let listensToSync = false;

function show() {
  if (!stored) return;
  const next: AppSettings = Object.assign({ ...stored }, ...underWay.map(({ patch }) => patch));
  const previous = store.current();
  store.emit(next);
  if (next.theme !== previous?.theme || next.accent !== previous.accent) applyAppearance(appearanceOf(next));
}

async function ask(question: () => Promise<AppSettings>) {
  asked += 1;
  const place = asked;
  const settings = await question();
  if (place < taken) return;
  taken = place;
  stored = settings;
  underWay = underWay.filter((change) => change.place > place);
  show();
}

/** Settles also when they couldn't be read. */
export const readSettings = () =>
  ask(strovia.getSettings).catch((error) => console.error('[settings] reading them failed', error));

/** Those of this moment, for code that acts on a press. */
export const settingsNow = store.current;

/** Hears of changes without asking for any. */
export const followSettings = store.subscribe;

type Change = SettingsPatch | ((newest: AppSettings) => SettingsPatch);

/**
 * Shows a change everywhere at once and saves it. A change of a record inside the settings is given as a function of
 * the newest ones: `updateSettings(({ shortcuts }) => ({ shortcuts: { ...shortcuts, [id]: keys } }))`.
 * Answers whether it could be saved.
 */
export async function updateSettings(change: Change): Promise<boolean> {
  const newest = store.current();
  if (!newest) throw new Error('settings changed before they were read');
  const patch = typeof change === 'function' ? change(newest) : change;
  const entry = { place: asked + 1, patch };
  underWay.push(entry);
  show();
  try {
    await ask(() => strovia.updateSettings(patch));
    void followAnalyticsSwitch(stored?.analytics ?? false);
    return true;
  } catch (error) {
    console.error('Saving settings failed', error);
    underWay = underWay.filter((other) => other !== entry);
    show();
    await readSettings();
    return false;
  }
}

export function subscribe(listener: () => void) {
  const stop = store.subscribe(listener);
  // No event tells of a change that was made elsewhere, so whoever shows the settings anew asks for them.
  void readSettings();
  if (!listensToSync) strovia.onSyncedChanges(({ settings }) => settings && void readSettings());
  listensToSync = true;
  return stop;
}

/** The settings, null until they are known unless the first ones are given, and `updateSettings`. */
export function useSettings(initial: AppSettings): readonly [AppSettings, typeof updateSettings];
export function useSettings(): readonly [AppSettings | null, typeof updateSettings];
export function useSettings(initial: AppSettings | null = null) {
  return [useSyncExternalStore(subscribe, store.current) ?? initial, updateSettings] as const;
}

import { type Language, languageFromPreferences, resolveLanguage } from '../../shared/words/language.ts';
import { appInfo } from '../stores/app-info.ts';
import { followSettings, readSettings, settingsNow } from '../stores/settings-store.ts';
import { storeOf, useStore } from '../stores/store.ts';

const language = storeOf<Language | null>(null);
let isStarted = false;

/** null until it is known; nothing is shown before, so that no screen flashes up in the wrong language. */
export const current = language.current;

/** Follows the settings. Where the main process doesn't tell the system's language, the browser's stands in. */
async function start() {
  const [system] = await Promise.all([systemLanguage(), readSettings()]);
  const follow = () => {
    const next = resolveLanguage(settingsNow()?.language ?? 'auto', system);
    if (next === language.current()) return;
    document.documentElement.lang = next;
    language.emit(next);
  };
  follow();
  followSettings(follow);
}

const systemLanguage = (): Promise<Language> =>
  appInfo().then(
    (info) => info.systemLanguage,
    (error) => {
      console.error("[words] couldn't ask for the system's language; taking the browser's", error);
      return languageFromPreferences(navigator.languages);
    },
  );

/** The first to listen starts it. */
export function subscribe(listener: () => void) {
  if (!isStarted) void start();
  isStarted = true;
  return language.subscribe(listener);
}

export const useLanguage = (): Language | null => useStore({ current, subscribe });

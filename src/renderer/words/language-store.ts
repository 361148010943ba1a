import { useSyncExternalStore } from 'react';
import {
  type Language,
  type LanguageSetting,
  languageFromPreferences,
  resolveLanguage,
} from '../../shared/words/language.ts';
import { appInfo } from '../stores/app-info.ts';

let setting: LanguageSetting | null = null;
let systemLanguage: Language | null = null;
let loading = false;
const listeners = new Set<() => void>();

/** null until it is known; nothing is shown before, so that no screen flashes up in the wrong language. */
export const current = (): Language | null =>
  setting && systemLanguage ? resolveLanguage(setting, systemLanguage) : null;

function announce() {
  const language = current();
  if (language) document.documentElement.lang = language;
  for (const listener of listeners) listener();
}

async function load() {
  try {
    const [settings, info] = await Promise.all([strovia.getSettings(), appInfo()]);
    setting ??= settings.language;
    systemLanguage = info.systemLanguage;
  } catch (error) {
    console.error("[words] couldn't ask for the language; taking the browser's", error);
    setting ??= 'auto';
    systemLanguage = languageFromPreferences(navigator.languages);
  }
  announce();
}

/** The first to listen starts the load. */
export function subscribe(listener: () => void) {
  listeners.add(listener);
  if (!loading) {
    loading = true;
    void load();
  }
  return () => {
    listeners.delete(listener);
  };
}

export const useLanguage = (): Language | null => useSyncExternalStore(subscribe, current);

/** Every screen changes at once; the choice is saved behind it. */
export function chooseLanguage(language: Language) {
  setting = language;
  announce();
  strovia.updateSettings({ language }).catch((error) => console.error("[words] couldn't save the language", error));
}

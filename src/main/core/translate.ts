import { preferredLanguages } from '../../platform/desktop/languages.ts';
import { type Language, languageFromPreferences, resolveLanguage } from '../../shared/words/language.ts';
import type { Message } from '../../shared/words/message.ts';
import type { ValuesOf } from '../../shared/words/message-values.ts';
import { translator } from '../../shared/words/translator.ts';
import { devSetting } from '../dev-settings.ts';
import { currentSettings } from './settings.ts';

export const systemLanguages = () => devSetting('STROVIA_SYSTEM_LANGUAGES')?.split(',') ?? preferredLanguages();

/** The language that the system's own preferences ask for; known before the settings are. */
export const systemLanguage = (): Language => languageFromPreferences(systemLanguages());

export const uiLanguage = (): Language => resolveLanguage(currentSettings().language, systemLanguage());

/** The text in the language of this moment; what has been shown or sent keeps its own. */
export function translate<const M extends Message>(message: M, ...values: ValuesOf<M>): string {
  return translator(uiLanguage())(message, ...values);
}

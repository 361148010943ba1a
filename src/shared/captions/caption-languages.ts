import type { Project } from '../project/document.ts';
import { type SpokenLanguage, WHISPER_LANGUAGES } from '../project/spoken-languages.ts';
import type { Language } from '../words/language.ts';

export type MenusLanguage = Exclude<Language, 'pt-BR'> | 'pt';

/** The interface's language as one that the speech models hear. */
export function menusLanguage(language: Language): MenusLanguage {
  return language === 'pt-BR' ? 'pt' : language;
}

/** The language of captions whose project has none of its own. */
export function defaultCaptionsLanguage(setting: SpokenLanguage | null, language: Language): SpokenLanguage {
  return setting ?? menusLanguage(language);
}

/** The language that a project's captions are written in. */
export function captionsWrittenIn(
  project: Pick<Project, 'captionsLanguage' | 'captionsSpokenLanguage'>,
): SpokenLanguage | null {
  return project.captionsSpokenLanguage ?? project.captionsLanguage;
}

/** The models call Javanese by an old code. */
function standardCode(code: string): string {
  return code === 'jw' ? 'jv' : code;
}

/** The locale by whose rules captions in this language are put in capitals. */
export function casingLocale(code: string | null | undefined): string {
  return standardCode(code ?? 'en');
}

/** The language's name in the interface's language, as a list of languages shows it. */
export function languageName(code: string, language: Language): string {
  const known = displayName(standardCode(code), language);
  if (known) return capitalized(known, language);
  const [, english = code] = WHISPER_LANGUAGES.find(([listed]) => listed === code) ?? [];
  return capitalized(english, 'en');
}

function displayName(code: string, language: Language): string | undefined {
  try {
    const name = new Intl.DisplayNames([language, 'en'], { type: 'language' }).of(code);
    return name === code ? undefined : name;
  } catch {
    // It throws for whatever is no language code.
    return undefined;
  }
}

function capitalized(name: string, locale: string): string {
  return name.replace(/^./u, (first) => first.toLocaleUpperCase(locale));
}

import { casingLocale } from './caption-languages.ts';

/** The text as captions show it: in capitals by the rules of their language, when they are on. */
export function captionText(text: string, caps: boolean, language: string | null | undefined): string {
  return caps ? text.toLocaleUpperCase(casingLocale(language)) : text;
}

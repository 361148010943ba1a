/*
 * Writes counts as Reels and Shorts do, with separators taken from the locale that stands for each
 * language. Both cut instead of rounding; Reels puts its digits into unit patterns of its own,
 * while Shorts leaves the unit to compact notation.
 */
import type { Language } from '../../../shared/words/language.ts';

/** Where the apps' users of each language are taken to be. */
const APP_LOCALE: Readonly<Record<Language, string>> = {
  en: 'en-US',
  es: 'es-MX',
  'pt-BR': 'pt-BR',
  tr: 'tr-TR',
  de: 'de-DE',
  fr: 'fr-FR',
};

const IG_UNITS: Readonly<Record<Language, readonly [thousands: string, millions: string, billions: string]>> = {
  en: ['%sK', '%sM', '%sB'],
  es: ['%s mil', '%s mill.', '%s mil mill.'],
  'pt-BR': ['%s mil', '%s mi', '%s bilhões'],
  tr: ['%sB', '%s M', '%sMlr'],
  de: ['%s\u00A0Tsd.', '%s\u00A0Mio.', '%s\u00A0Mrd.'],
  fr: ['%s K', '%sM', '%s Mrd'],
};

/** A count as Reels writes it: cut off, never rounded up. */
export function instagramCount(count: number, language: Language): string {
  const locale = APP_LOCALE[language];
  if (count < 10_000) return count.toLocaleString(locale, { useGrouping: 'always' });
  const size = count < 1e6 ? 0 : count < 1e9 ? 1 : 2;
  const value = count / 1000 ** (size + 1);
  // Multiplying before dividing keeps whole tenths exact: 24_600 gives 246, written 24.6K. From a
  // hundred units on the tenths are dropped: 123_456_789 gives 1230, written 123M.
  const tenths = value >= 100 ? Math.trunc(value) * 10 : Math.trunc((count * 10) / 1000 ** (size + 1));
  const places = tenths % 10 === 0 ? 0 : 1;
  const digits = { minimumFractionDigits: places, maximumFractionDigits: places, useGrouping: false };
  return IG_UNITS[language][size]?.replace('%s', (tenths / 10).toLocaleString(locale, digits)) ?? '';
}

/**
 * Makes a writer that spells a count out below `fullBelow` and shortens it from there on, so 1000
 * is 1K as likes and 1,000 as comments in English.
 */
const youtubeCount = (fullBelow: number) => (count: number, language: Language) =>
  count < fullBelow
    ? count.toLocaleString(APP_LOCALE[language])
    : count.toLocaleString(APP_LOCALE[language], {
        notation: 'compact',
        compactDisplay: 'short',
        roundingMode: 'trunc',
      });
export const youtubeLikes = youtubeCount(1000);
export const youtubeComments = youtubeCount(10_000);

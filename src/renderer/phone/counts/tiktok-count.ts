import type { Language } from '../../../shared/words/language.ts';
import { roundDecimal } from './rounding.ts';

interface TikTokNumberLocale {
  readonly decimal: string;
  readonly grouping: string;
  /** The smallest number whose digits stand in groups. */
  readonly groupsFrom: number;
  /** How numbers of at least so many digits are written; the zeros stand for the number. */
  readonly compact: readonly (readonly [digits: number, pattern: string])[];
}

// Spaces are written by their codes here: none of them may break a line.
const TIKTOK_LOCALES: Readonly<Record<Language, TikTokNumberLocale>> = {
  en: {
    decimal: '.',
    grouping: ',',
    groupsFrom: 1000,
    compact: [
      [4, '0K'],
      [7, '0M'],
      [10, '0B'],
      [13, '0T'],
    ],
  },
  es: {
    decimal: ',',
    grouping: '\u00A0',
    groupsFrom: 10_000,
    compact: [
      [5, '00\u00A0mil'],
      [7, '0\u00A0mill.'],
      [11, '00\u00A0mil mill.'],
      [13, '0\u00A0billón'],
    ],
  },
  'pt-BR': {
    decimal: ',',
    grouping: '.',
    groupsFrom: 1000,
    compact: [
      [4, '0\u00A0mil'],
      [7, '0\u00A0mi'],
      [10, '0\u00A0bi'],
      [13, '0\u00A0tri'],
    ],
  },
  tr: {
    decimal: ',',
    grouping: '.',
    groupsFrom: 1000,
    compact: [
      [4, '0\u00A0B'],
      [7, '0\u00A0Mn'],
      [10, '0\u00A0Mr'],
      [13, '0\u00A0Trilyon'],
    ],
  },
  de: {
    decimal: ',',
    grouping: '.',
    groupsFrom: 10_000,
    compact: [
      [7, '0\u00A0Mio.'],
      [10, '0\u00A0Mrd.'],
      [13, '0\u00A0Bio.'],
    ],
  },
  fr: {
    decimal: ',',
    grouping: '\u202F',
    groupsFrom: 1000,
    compact: [
      [4, '0\u00A0K'],
      [7, '0\u00A0M'],
      [10, '0\u00A0Md'],
      [13, '0\u00A0Bn'],
    ],
  },
};

/** A count as TikTok writes it. */
export function tiktokCount(count: number, language: Language): string {
  const locale = TIKTOK_LOCALES[language];
  if (!(count > 0)) return '0';
  if (count < 10_000) return formatNumber(count, locale, 0);
  const unit = pickCompact(count, locale);
  if (!unit) return formatNumber(count, locale, 1);
  const zeros = /0+/.exec(unit.pattern)?.[0].length ?? 1;
  // "00" counts in a smaller unit than its number of digits would have it.
  const value = zeros > 1 ? count / 10 ** (unit.digits - zeros) : unit.value;
  return unit.pattern.replace(/0+/, () => formatNumber(value, locale, 1));
}

function formatNumber(value: number, { decimal, grouping, groupsFrom }: TikTokNumberLocale, places: number): string {
  const rounded = roundDecimal(value, places, 'HALF_EVEN');
  const [whole = '', fraction = ''] = rounded.split('.');
  const isGrouped = Math.max(value, Number(roundDecimal(value, places, 'HALF_UP'))) >= groupsFrom;
  const digits = isGrouped ? whole.replace(/\B(?=(\d{3})+$)/g, grouping) : whole;
  const rest = fraction.replace(/0+$/, '');
  return rest ? digits + decimal + rest : digits;
}

/** The largest unit that a number reaches, also if only by being rounded. */
function pickCompact(value: number, { compact }: TikTokNumberLocale) {
  const index = compact.findLastIndex(([digits]) => value >= 10 ** (digits - 1));
  const [found, next] = [compact[index], compact[index + 1]];
  if (!found) return undefined;
  const [digits, pattern] = found;
  const inUnit = value / 10 ** (digits - 1);
  const rounded = Number(roundDecimal(inUnit, 1, 'HALF_UP'));
  const step = next && 10 ** (next[0] - digits);
  if (next && step && rounded >= step) return { digits: next[0], pattern: next[1], value: rounded / step };
  return { digits, pattern, value: inUnit };
}

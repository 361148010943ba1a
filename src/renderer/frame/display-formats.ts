/*
 * Turns plain numbers into the short texts that the screens show. Each formatter first rounds its
 * input to the smallest unit it displays and only then splits it into larger units, so that a
 * carry reaches the minutes and hours. Words come from the translator passed in, while dates and
 * decimals come from Intl formats that are made once for each language and kept.
 */
import { wholeSeconds } from '../../shared/whole-seconds.ts';
import type { Language } from '../../shared/words/language.ts';
import type { Translator } from '../../shared/words/translator.ts';
import { formatMessages } from './format-messages.ts';

/** Durations, times, sizes and counts as every screen shows them. Less than nothing counts as nothing. */

const whole = (value: number) => Math.max(0, Math.floor(value));
const nearest = (value: number) => Math.max(0, Math.round(value));
const twoDigits = (value: number) => String(value).padStart(2, '0');

/** Long lists show many of one kind, and making a format takes far longer than using it. */
function inEachLanguage<Format>(make: (language: Language) => Format): (language: Language) => Format {
  const made = new Map<Language, Format>();
  return (language) => {
    const format = made.get(language) ?? make(language);
    made.set(language, format);
    return format;
  };
}
const dates = inEachLanguage((language) => new Intl.DateTimeFormat(language));
const decimals = inEachLanguage(
  (language) => new Intl.NumberFormat(language, { minimumFractionDigits: 1, maximumFractionDigits: 1 }),
);
const counters = inEachLanguage(
  (language) => new Intl.NumberFormat(language, { notation: 'compact', maximumFractionDigits: 1 }),
);

const inMinutes = (minutes: number) => ({ h: Math.floor(minutes / 60), m: minutes % 60 });

export function formatHoursMinutes(minutes: number, t: Translator): string {
  // Rounded down before the split: 61.5 becomes 61, then 1 h and 1 m. Whole hours drop their
  // minutes here, unlike in formatUptime, which shows "1h 0m".
  const { h, m } = inMinutes(whole(minutes));
  if (h === 0) return t(formatMessages.uptimeMinutes, { m });
  return m === 0 ? t(formatMessages.hours, { h }) : t(formatMessages.uptimeHoursMinutes, { h, m });
}

export function formatUptime(ms: number, t: Translator): string {
  const { h, m } = inMinutes(whole(ms / 60_000));
  return h === 0 ? t(formatMessages.uptimeMinutes, { m }) : t(formatMessages.uptimeHoursMinutes, { h, m });
}

export function formatSeconds(seconds: number, t: Translator): string {
  // Rounding comes before the comparison, so 59.5 becomes 60 and reads "1m 0s", not "60s".
  const s = nearest(seconds);
  if (s < 60) return t(formatMessages.seconds, { s });
  return t(formatMessages.minutesSeconds, { m: Math.floor(s / 60), s: s % 60 });
}

/** "01:05"; the minutes go on past 99. */
export function formatClock(seconds: number): string {
  const s = nearest(seconds);
  return `${twoDigits(Math.floor(s / 60))}:${twoDigits(s % 60)}`;
}

/** "1:05", and "1:02:05" from one hour on. */
export function formatPosition(seconds: number): string {
  // Drops the fraction, as a position hasn't reached the next second yet, but 2229.9999997 still
  // counts as 2230 and gives "37:10".
  const s = wholeSeconds(seconds);
  const { h, m } = inMinutes(Math.floor(s / 60));
  return h ? `${h}:${twoDigits(m)}:${twoDigits(s % 60)}` : `${m}:${twoDigits(s % 60)}`;
}

/** "0:07.5", and "1:02:03.4" from one hour on: times and lengths in an edit. */
export function formatTime(seconds: number): string {
  // Works in whole tenths, 600 to the minute: 59.96 becomes 600 tenths and so "1:00.0". Rounding
  // the seconds last would give "0:60.0".
  const tenths = nearest(seconds * 10);
  const { h, m } = inMinutes(Math.floor(tenths / 600));
  // Four characters hold two digits, the point and the tenth, so 7.5 becomes "07.5".
  const s = ((tenths % 600) / 10).toFixed(1).padStart(4, '0');
  return h ? `${h}:${twoDigits(m)}:${s}` : `${m}:${s}`;
}

/** Both times in milliseconds since the epoch. */
export function formatAgo(time: number, now: number, t: Translator): string {
  // A time later than now gives 0 minutes and so reads as just now.
  const minutes = whole((now - time) / 60_000);
  if (minutes < 1) return t(formatMessages.justNow);
  if (minutes < 60) return t(formatMessages.minutesAgo, { minutes });
  if (minutes < 1440) return t(formatMessages.hoursAgo, { hours: Math.floor(minutes / 60) });
  // From 1440 minutes, one day, on, the date stands alone, in the local time zone.
  return dates(t.language).format(time);
}

export function formatBytes(bytes: number, language: Language): string {
  const [kilo, mega, giga] = language === 'fr' ? ['Ko', 'Mo', 'Go'] : ['KB', 'MB', 'GB'];
  const decimal = (value: number) => decimals(language).format(value);
  if (bytes >= 1e9) return `${decimal(bytes / 1e9)} ${giga}`;
  if (bytes >= 1e6) return `${decimal(bytes / 1e6)} ${mega}`;
  // Nothing shows as less than 1 KB, not even 0 bytes. The unit is chosen before rounding, so
  // 999,999 bytes read "1000 KB" and not "1.0 MB".
  return `${Math.max(1, Math.round(bytes / 1000))} ${kilo}`;
}

/** "61.2K" */
export const formatViewerCount = (count: number, language: Language): string =>
  counters(language).format(Math.max(0, count));

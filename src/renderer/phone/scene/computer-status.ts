import type { ComputerStatus } from './scene.ts';

/** The time without the part of the day, as a phone's status bar shows it; in the computer's own way, not the page's. */
export function phoneClock(time: Date, locale?: string): string {
  const parts = new Intl.DateTimeFormat(locale, {
    hour: 'numeric',
    minute: '2-digit',
    numberingSystem: 'latn',
  }).formatToParts(time);
  return parts
    .map(({ type, value }) => (type === 'dayPeriod' ? '' : value))
    .join('')
    .trim();
}

export const batteryPercent = (level: number) => Math.min(100, Math.max(0, Math.round(level * 100)));

const LOW_FROM = 20;

/** A full battery on its charger looks like any other. */
export function batteryState({ battery, charging }: Omit<ComputerStatus, 'clock'>): 'charging' | 'low' | 'normal' {
  if (charging && battery < 100) return 'charging';
  return battery <= LOW_FROM ? 'low' : 'normal';
}

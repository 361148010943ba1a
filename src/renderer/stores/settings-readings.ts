import type { AppSettings } from '../../shared/settings/app-settings.ts';

/** Whether renders are brought to the loudness of the short-video apps: one switch for all projects. */
export const autoLoudnessOn = (settings: AppSettings | null) => settings?.autoLoudness ?? false;

/** null keeps the receipt until the user dismisses it. */
export const clipReceiptDismissAfterMs = (seconds: AppSettings['clipReceiptSeconds']) =>
  seconds === 0 ? null : seconds * 1000;

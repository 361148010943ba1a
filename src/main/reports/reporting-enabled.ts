import { currentSettings } from '../core/settings.ts';
import { devSetting } from '../dev-settings.ts';

/** Reports leave the computer only from the form that users install; their settings can still switch them off. */
export const reportingEnabled = () => SHIPPED || devSetting('STROVIA_TELEMETRY') === 'on';

/** Until the settings are read, what they start out as counts. */
export function userAllows(reports: 'analytics' | 'crashReports'): boolean {
  try {
    return currentSettings()[reports];
  } catch {
    return true;
  }
}

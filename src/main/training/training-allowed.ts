import { currentSettings } from '../core/settings.ts';
import { reportingEnabled } from '../reports/reporting-enabled.ts';

/** Whether samples of the user's work may leave this computer: the switch "Anonymous usage analytics" covers them. */
export function trainingAllowed(): boolean {
  try {
    return reportingEnabled() && currentSettings().analytics;
  } catch {
    return false;
  }
}

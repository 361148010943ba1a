import { devSetting } from '../dev-settings.ts';

/** Reports leave the computer only from the form that users install; their settings can still switch them off. */
export const reportingEnabled = () => SHIPPED || devSetting('STROVIA_TELEMETRY') === 'on';

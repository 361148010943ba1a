import { devSetting } from '../dev-settings.ts';

/** The time by which sessions are judged. */
export const now = () => Date.now() + Number(devSetting('STROVIA_CLOCK_OFFSET_MS') ?? 0);

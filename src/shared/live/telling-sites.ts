import type { Site } from '../links/site-hosts.ts';

/** Which sites tell who is live. */
export const TELLS_STATUS = { twitch: true, kick: true, youtube: false } as const satisfies Record<Site, boolean>;

export type TellingSite = { [Each in Site]: (typeof TELLS_STATUS)[Each] extends true ? Each : never }[Site];

import type { LiveStatusSnapshot } from '../../shared/live/live-status.ts';

const loaded = new Set<string>();

/** Fetches the streamers' pictures before a row shows them, each address once. */
export function preloadAvatars({ status, check }: LiveStatusSnapshot) {
  const addresses = [...Object.values(check.lastAvatar), ...Object.values(status).map(({ avatarUrl }) => avatarUrl)];
  for (const address of addresses) {
    if (!address || loaded.has(address)) continue;
    loaded.add(address);
    const picture = new Image();
    picture.referrerPolicy = 'no-referrer';
    picture.src = address;
    picture.decode().catch(() => {});
  }
}

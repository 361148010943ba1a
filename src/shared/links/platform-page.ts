import type { Site } from './site-hosts.ts';

/** The hosts of each platform's own site. */
const PLATFORM_HOSTS: Readonly<Record<Site, readonly string[]>> = {
  twitch: ['twitch.tv', 'clips.twitch.tv'],
  kick: ['kick.com'],
  youtube: ['youtube.com', 'youtu.be'],
};

/** Whether the address is an https page of the platform's own site; no other subdomains count. */
export function isPlatformPage(platform: Site, address: string): boolean {
  if (!URL.canParse(address)) return false;
  const { protocol, hostname } = new URL(address);
  return protocol === 'https:' && PLATFORM_HOSTS[platform].includes(hostname.toLowerCase().replace(/^(www|m)\./, ''));
}

import type { Site } from '../links/site-hosts.ts';
import type { HighlightsKey } from '../links/vod-ids.ts';

const KEYS: Readonly<Record<Site, RegExp>> = {
  twitch: /^twitch:\d{1,20}$/,
  kick: /^kick:[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/,
  youtube: /^youtube:[\w-]{11}$/,
};

/** What the highlights service calls a VOD; null for a text that names none of the VODs it knows. */
export function highlightsKey(text: string): HighlightsKey | null {
  const platform = text.slice(0, Math.max(0, text.indexOf(':')));
  const key = platform === 'kick' ? text.toLowerCase() : text;
  return Object.hasOwn(KEYS, platform) && KEYS[platform as Site].test(key) ? (key as HighlightsKey) : null;
}

/*
 * Builds the address of a streamer's live page, with the handle normalized and then encoded for
 * use in a path.
 */
import type { Streamer } from '../../../shared/accounts/accounts-document.ts';
import { normalizeHandle } from '../../../shared/accounts/handle.ts';

/** The page on which a streamer is seen live. */
export function channelPage({ platform, channel }: Pick<Streamer, 'platform' | 'channel'>): string {
  const name = encodeURIComponent(normalizeHandle(channel));
  switch (platform) {
    case 'twitch':
      return `https://www.twitch.tv/${name}`;
    case 'kick':
      return `https://kick.com/${name}`;
    case 'youtube':
      return `https://www.youtube.com/${/^UC[\w-]{22}$/.test(name) ? `channel/${name}` : `@${name}`}/live`;
  }
}

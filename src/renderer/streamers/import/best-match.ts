import type { StreamerSearchResult } from '../../../shared/live/streamer-search.ts';

/**
 * Whom Enter adds. An exact name goes first. Twitch finds somebody for nearly every text: where it says nothing, the
 * channel that was named may well be one of its own, unlike what another site takes for it.
 */
export function bestMatch<Named>(typed: string, found: readonly StreamerSearchResult[], named: Named | null) {
  const [first] = found;
  const isExact = ({ channel, name }: StreamerSearchResult) => [channel, name.toLowerCase()].includes(typed);
  const hasTwitch = found.some(({ platform }) => platform === 'twitch');
  return found.find(isExact) ?? (hasTwitch ? first : (named ?? first));
}

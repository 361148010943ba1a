import type { StreamerSearchResult } from '../../../shared/live/streamer-search.ts';

const MOST = 8;

const keyOf = (text: string) => text.toLowerCase().replace(/\s/g, '');

/** An exact name comes first, whichever site it is on; then whoever has more followers. */
export function rankStreamerResults(results: readonly StreamerSearchResult[], typed: string): StreamerSearchResult[] {
  const key = keyOf(typed);
  const score = ({ channel, name }: StreamerSearchResult) => {
    const names = [keyOf(channel), keyOf(name)];
    if (names.includes(key)) return 3;
    if (names.some((each) => each.startsWith(key))) return 2;
    return names.some((each) => each.includes(key)) ? 1 : 0;
  };
  return results
    .toSorted((left, right) => score(right) - score(left) || right.followers - left.followers)
    .slice(0, MOST);
}

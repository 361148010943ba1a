import { useEffect, useState } from 'react';
import type { StreamerSearchResult } from '../../../shared/live/streamer-search.ts';

const QUIET_MS = 300;

/** Who on Twitch and Kick answers to a name, once nobody has typed for a moment; null while that is looked up. */
export function useSiteSearch(typed: string, isWanted: boolean): readonly StreamerSearchResult[] | null {
  const query = isWanted ? typed.trim() : '';
  const [answer, setAnswer] = useState<{ query: string; found: readonly StreamerSearchResult[] }>();
  useEffect(() => {
    if (!query) return;
    let isLate = false;
    const timer = setTimeout(async () => {
      const found = await strovia.searchStreamers(query).catch(() => []);
      if (!isLate) setAnswer({ query, found });
    }, QUIET_MS);
    return () => {
      isLate = true;
      clearTimeout(timer);
    };
  }, [query]);
  if (!query) return [];
  return answer?.query === query ? answer.found : null;
}

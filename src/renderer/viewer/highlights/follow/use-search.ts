import { useEffect, useRef, useState } from 'react';
import type { HighlightsState } from '../../../../shared/highlights/highlights-state.ts';
import { MIN_VOD_SECONDS } from '../../../../shared/highlights/limits.ts';
import type { HighlightsKey, VodId } from '../../../../shared/links/vod-ids.ts';
import { useStore } from '../../../stores/store.ts';
import { type FollowedSearch, followedSearch } from './followed-search.ts';

/** The search for a VOD's highlights, followed for as long as the screen is there. The length is that of the VOD by now. */
export function useSearch(vodId: VodId, key: HighlightsKey, duration: () => number): FollowedSearch {
  const [search] = useState(() => followedSearch(vodId, key, duration));
  useEffect(() => search.follow(), [search]);
  return search;
}

const usePhase = ({ shown }: FollowedSearch): HighlightsState['phase'] | undefined =>
  useStore({ subscribe: shown.subscribe, current: () => shown.current().state?.phase });

const ASKS_MOST = 3;
const ASKED_EVERY = 10;

/** Whether a running broadcast that was too short at first is long enough to be asked for again. In seconds. */
export function isAskedAgain(asked: readonly number[], duration: number): boolean {
  if (duration < MIN_VOD_SECONDS) return false;
  const last = asked.at(-1);
  return last === undefined || (asked.length < ASKS_MOST && duration >= last + ASKED_EVERY);
}

/** A broadcast that has just begun has no highlights yet, and gets its offer once it is long enough. */
export function useGrowingSearch(search: FollowedSearch, duration: number) {
  const phase = usePhase(search);
  const asked = useRef<readonly number[] | null>(null);
  useEffect(() => {
    if (duration > 0 && duration < MIN_VOD_SECONDS) asked.current ??= [];
    if (phase !== 'off' || !asked.current || !isAskedAgain(asked.current, duration)) return;
    asked.current = [...asked.current, duration];
    void search.ask();
  }, [search, phase, duration]);
}

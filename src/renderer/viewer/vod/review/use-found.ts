import { useEffect, useMemo } from 'react';
import type { DoneState } from '../../../../shared/highlights/highlights-state.ts';
import { type Store, useStore } from '../../../stores/store.ts';
import type { FollowedSearch } from '../../highlights/follow/followed-search.ts';
import { type FoundList, foundList } from '../../highlights/found-list.ts';
import { carryOver, type Review } from './review.ts';

export interface Found {
  readonly done: DoneState;
  readonly list: FoundList;
}

/** The list of highlights once there is one. Whatever was done with the one before it goes over to it. */
export function useFound(
  { shown }: FollowedSearch,
  passedOver: readonly number[],
  review: Store<Review>,
): Found | null {
  const done = useStore({
    subscribe: shown.subscribe,
    current: () => {
      const { state } = shown.current();
      return state?.phase === 'done' ? state : null;
    },
  });
  const highlights = done?.highlights;
  useEffect(() => {
    if (highlights) review.emit(carryOver(review.current(), highlights));
  }, [review, highlights]);
  return useMemo(() => done && { done, list: foundList(done.highlights, passedOver) }, [done, passedOver]);
}

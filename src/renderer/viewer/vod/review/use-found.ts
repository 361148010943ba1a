import { useEffect, useMemo, useState } from 'react';
import type { DoneState, HighlightsState } from '../../../../shared/highlights/highlights-state.ts';
import { type Store, useStore } from '../../../stores/store.ts';
import type { FollowedSearch } from '../../highlights/follow/followed-search.ts';
import { type FoundList, foundList } from '../../highlights/found-list.ts';
import { carryOver, type Review } from './review.ts';

type Done = Omit<DoneState, 'more'>;

export interface Found {
  readonly done: Done;
  readonly list: FoundList;
}

/** The rest of the VOD may be looked through meanwhile: the list comes again with each step of that, and is no other one. */
function keepList() {
  let last: { readonly state: HighlightsState; readonly done: Done; readonly text: string } | null = null;
  return (state: HighlightsState | null): Done | null => {
    if (state?.phase !== 'done') return null;
    if (last?.state !== state) {
      const { more: _, ...done } = state;
      const text = JSON.stringify(done);
      last = { state, text, done: last?.text === text ? last.done : done };
    }
    return last.done;
  };
}

/** The list of highlights once there is one. Whatever was done with the one before it goes over to it. */
export function useFound({ shown }: FollowedSearch, passedOver: readonly number[], kept: Store<Review>): Found | null {
  const [listOf] = useState(keepList);
  const done = useStore({ subscribe: shown.subscribe, current: () => listOf(shown.current().state) });
  const highlights = done?.highlights;
  useEffect(() => {
    if (highlights) kept.emit(carryOver(kept.current(), highlights));
  }, [kept, highlights]);
  return useMemo(() => done && { done, list: foundList(done.highlights, passedOver) }, [done, passedOver]);
}

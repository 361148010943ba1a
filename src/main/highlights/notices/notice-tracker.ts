import { type HighlightsState, isWorking } from '../../../shared/highlights/highlights-state.ts';
import type { HighlightsKey } from '../../../shared/links/vod-ids.ts';

/** Whoever waited for less is still looking. */
const LEAST_WAIT_MS = 20_000;

interface Wait {
  readonly since: number;
  /** More was asked for than a list that showed already: how far that reached. */
  readonly beyond?: number;
}

/** Follows how long the user waits for each VOD's highlights. Answers whether this state is worth a notice. */
export function createNoticeTracker() {
  const waits = new Map<HighlightsKey, Wait>();

  return (key: HighlightsKey, state: HighlightsState, { asked, now }: { asked: boolean; now: number }): boolean => {
    const wait = waits.get(key);
    if (isWorking(state)) {
      if (!wait) waits.set(key, { since: now });
      return false;
    }
    if (state.phase === 'done' && state.more && wait?.beyond !== undefined) return false;
    waits.delete(key);
    if (state.phase !== 'done') return false;
    const covers = state.covers ?? Number.POSITIVE_INFINITY;
    if (wait?.beyond === undefined && state.more && asked) waits.set(key, { since: now, beyond: covers });
    const isMore = wait?.beyond === undefined || covers > wait.beyond;
    // A list without highlights is no news.
    return wait !== undefined && isMore && now - wait.since >= LEAST_WAIT_MS && state.highlights.length > 0;
  };
}

import './search-sweep.css';
import { useStore } from '../../../stores/store.ts';
import { searchBox, searchProgress } from '../../highlights/figures/search-box.ts';
import type { FollowedSearch, ShownSearch } from '../../highlights/follow/followed-search.ts';
import { GlideSpan } from '../../highlights/glide/glide-span.tsx';

/** How far the search has looked; null while it doesn't look. */
function sweepAt({ state, pushed, drawn }: ShownSearch): number | null {
  if (state?.phase !== 'processing' && state?.phase !== 'finding') return null;
  const real = searchProgress(searchBox(state, pushed));
  return real === null ? null : (drawn?.shown ?? real);
}

export const useIsSweeping = ({ shown }: FollowedSearch): boolean =>
  useStore({ subscribe: shown.subscribe, current: () => sweepAt(shown.current()) !== null });

/** Darkens what has not been looked at yet. */
export function SearchSweep({ search }: { search: FollowedSearch }) {
  const shown = useStore(search.shown);
  const at = sweepAt(shown);
  if (at === null) return null;
  return (
    <div className="sv-sweep">
      <GlideSpan segment={shown.drawn?.segment ?? null} value={at} draw={shiftedBy} />
    </div>
  );
}

const shiftedBy = (share: number) => `translateX(${share * 100}%)`;

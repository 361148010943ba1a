import { useStore } from '../../../stores/store.ts';
import { searchBox, searchProgress } from '../../highlights/figures/search-box.ts';
import { FindLight } from '../../highlights/find/find-light.tsx';
import { type FindNow, FindStage } from '../../highlights/find/find-stage.tsx';
import { SearchProgress } from '../../highlights/find/search-progress.tsx';
import type { FollowedSearch, ShownSearch } from '../../highlights/follow/followed-search.ts';

/** These follow the figures of a search, which change each second; what is around them asks only for its stage. */

type SearchStage = 'offer' | 'working' | 'checking' | 'ended';

function stageOf({ state, pushed }: ShownSearch): SearchStage | null {
  const box = searchBox(state, pushed);
  if (!box) return state && 'offer' in state && state.offer ? 'offer' : null;
  if (box.kind !== 'working') return 'ended';
  return box.checking ? 'checking' : 'working';
}

export const useSearchStage = ({ shown }: FollowedSearch): SearchStage | null =>
  useStore({ subscribe: shown.subscribe, current: () => stageOf(shown.current()) });

export function SearchLight({ search, on }: { search: FollowedSearch; on: boolean }) {
  const { state, pushed } = useStore(search.shown);
  return <FindLight on={on} progress={searchProgress(searchBox(state, pushed))} />;
}

interface SearchPartProps {
  search: FollowedSearch;
  /** It shows in the place of the find button. */
  isHere: boolean;
}

/** The search where no button stands for it, and how it ended. */
export function SearchElsewhere({ search, canStop }: { search: FollowedSearch; canStop: boolean }) {
  const { state, pushed, left, drawn } = useStore(search.shown);
  const box = searchBox(state, pushed);
  if (!box) return null;
  return (
    <SearchProgress
      box={box}
      left={left}
      segment={drawn?.segment ?? null}
      onAgain={() => void search.again()}
      onStop={canStop ? () => void search.stop() : undefined}
    />
  );
}

interface SearchButtonProps extends SearchPartProps {
  alone: boolean;
  onAsked: () => void;
}

/** The button that searches, as long as there is anything to search. */
export function SearchButton({ search, isHere, alone, onAsked }: SearchButtonProps) {
  const now = findNow(useStore(search.shown), isHere);
  if (!now) return null;
  return (
    <FindStage
      now={now}
      alone={alone}
      onFind={(view) => {
        onAsked();
        return search.find(view);
      }}
      onStop={() => void search.stop()}
    />
  );
}

function findNow({ state, pushed, left, drawn }: ShownSearch, isHere: boolean): FindNow | null {
  const box = searchBox(state, pushed);
  if (isHere && box?.kind === 'working') return { kind: 'working', box, left, drawn: drawn?.shown ?? null };
  if ((state?.phase !== 'ready' && state?.phase !== 'done') || !state.offer) return null;
  return { kind: 'offer', offer: state.offer, hours: state.hours, isNext: state.phase === 'done' };
}

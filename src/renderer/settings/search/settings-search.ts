import { createContext, useContext } from 'react';
import type { Message } from '../../../shared/words/message.ts';
import { useT } from '../../words/use-t.ts';
import { otherNames, type SearchText, searchHit } from './search-hit.ts';

interface SettingsSearch {
  readonly query: string;
  /** What names the spot where a row stands: its tab, its section and their other names. */
  readonly place: readonly SearchText[];
}

/** Outside the Settings screen nothing is searched, and every row shows. */
export const SettingsSearchContext = createContext<SettingsSearch>({ query: '', place: [] });

export const useOtherNames = (names: Message | undefined) => otherNames(names, useT().language);

/** How the search in force finds a row by these texts: null leaves it out. */
export function useSearchHit(...texts: SearchText[]) {
  const { query, place } = useContext(SettingsSearchContext);
  return searchHit(query, place, texts);
}

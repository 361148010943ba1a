import { SHORTCUT_GROUPS, type ShortcutId } from '../../../shared/settings/shortcuts.ts';
import type { Message } from '../../../shared/words/message.ts';
import type { Translator } from '../../../shared/words/translator.ts';
import { shortcutMessages } from '../../words/shortcut-messages.ts';
import { otherNames, type SearchHit, type SearchText, searchHit, wholeWordsMatch } from '../search/search-hit.ts';
import { shortcutSearchNames } from '../search/shortcut-search-names-messages.ts';
import { shortcutGroupMessages } from './shortcut-group-messages.ts';

export type ShortcutGroup = keyof typeof SHORTCUT_GROUPS;
interface Found {
  readonly id: ShortcutId;
  readonly group: ShortcutGroup;
  readonly hit: SearchHit;
}

const GROUPS = Object.entries(SHORTCUT_GROUPS) as [ShortcutGroup, readonly ShortcutId[]][];
const NAMES: Partial<Record<ShortcutId, Message>> = shortcutSearchNames;

/** The actions that a search means: those it names in whole words, else those it finds at all, else all of the place. */
export function foundShortcuts(query: string, place: readonly SearchText[], t: Translator): readonly Found[] {
  const actions = GROUPS.flatMap(([group, ids]) =>
    ids.map((id) => {
      const there = [...place, t(shortcutGroupMessages[group])];
      const own = [t(shortcutMessages[id]), otherNames(NAMES[id], t.language)];
      return { id, group, hit: searchHit(query, there, own), isNamed: wholeWordsMatch(query, [...own, ...there]) };
    }),
  );
  const found = actions.filter(({ hit }) => hit === 'row');
  const named = found.filter(({ isNamed }) => isNamed);
  return [named, found, actions.filter(({ hit }) => hit === 'place')].find(({ length }) => length > 0) ?? [];
}

import type { Language } from '../../../shared/words/language.ts';
import type { Message } from '../../../shared/words/message.ts';
import { fold } from '../../words/fold.ts';
import { splitWords, wordsOf } from './split-words.ts';

/** What else people call a setting. */
interface OtherNames {
  readonly otherNames: readonly string[];
}
export type SearchText = string | OtherNames;

/** English names find a setting in every language. */
export const otherNames = (names: Message | undefined, language: Language): OtherNames => ({
  otherNames: names ? splitWords(`${names[language]}, ${names.en}`) : [],
});

const isPluralOf = (word: string, other: string) => word === `${other}s` || word === `${other}es`;

function finder(texts: readonly SearchText[]) {
  const own = fold(texts.filter((text) => typeof text === 'string').join(' '));
  const names = texts.flatMap((text) => (typeof text === 'string' ? [] : text.otherNames));
  return {
    has: (word: string) => own.includes(word) || names.some((name) => name.startsWith(word) || isPluralOf(word, name)),
    words: [...splitWords(own), ...names],
  };
}

export type SearchHit = 'row' | 'place' | null;

/**
 * Whether a query finds a row by itself, only through the place where it stands, or not at all. A query that names the
 * place in whole words means everything there.
 */
export function searchHit(query: string, place: readonly SearchText[], texts: readonly SearchText[]): SearchHit {
  const words = wordsOf(query);
  const there = finder(place);
  if (words.every((word) => there.words.includes(word))) return 'row';
  const own = finder(texts);
  if (!words.every((word) => own.has(word) || there.has(word))) return null;
  return words.some(own.has) ? 'row' : 'place';
}
/** Whether a query says nothing but whole words of these texts. */
export function wholeWordsMatch(query: string, texts: readonly SearchText[]): boolean {
  const { words } = finder(texts);
  return wordsOf(query).every((word) => words.some((own) => own === word || isPluralOf(own, word)));
}

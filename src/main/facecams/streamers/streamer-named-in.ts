import type { Streamer } from '../../../shared/accounts/accounts-document.ts';

/** Shorter names stand in too many texts. */
const SHORTEST_NAME = 3;
/** From this length on, a name of several words may also stand joined. */
const SHORTEST_JOINED = 6;

const wordsOf = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFKD')
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();
const joined = (words: string) => words.replaceAll(' ', '');

/** The streamer whose name or channel stands in a text; the longest name wins. */
export function streamerNamedIn(text: string, streamers: readonly Streamer[]): string | null {
  const words = wordsOf(text);
  const isNamed = (name: string) =>
    name.length >= SHORTEST_NAME &&
    (` ${words} `.includes(` ${name} `) ||
      (joined(name).length >= SHORTEST_JOINED && joined(words).includes(joined(name))));
  let best = { id: null as string | null, length: 0 };
  for (const { id, name, channel } of streamers) {
    for (const own of [name, channel].map(wordsOf)) {
      if (own.length > best.length && isNamed(own)) best = { id, length: own.length };
    }
  }
  return best.id;
}

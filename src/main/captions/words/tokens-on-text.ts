import { hasUnspacedWords, standTogether, wordsOf } from '../../../shared/text-words.ts';
import type { HeardToken } from './whisper-answer.ts';

/** What servers that cut letters of several bytes between two tokens write for each part. */
const CUT_LETTER = '\uFFFD';

/** A token, and the stretch of its line's text that it is. */
interface PlacedToken {
  readonly token: HeardToken;
  readonly from: number;
  readonly to: number;
}

/**
 * The tokens of a line with the letters that its text has. In languages without blanks they also tell where a word
 * begins, and none goes on into the next one.
 */
export function tokensOnText(text: string, tokens: readonly HeardToken[]): readonly HeardToken[] {
  const isWhole = !tokens.some(({ word }) => word.includes(CUT_LETTER));
  if (text === '' || tokens.length === 0 || (isWhole && !hasUnspacedWords(text))) return tokens;
  const begins = wordBeginnings(text);
  let heardUntil: number | undefined;
  return placedOn(text, tokens).flatMap(({ token, from, to }) => {
    const since = heardUntil ?? token.start;
    heardUntil = token.alignedAt ?? heardUntil;
    const edges = [from, ...[...begins.keys()].filter((edge) => edge > from && edge < to), to];
    const timeAt = (edge: number, start: number, end: number) => start + ((end - start) * (edge - from)) / (to - from);
    return edges.slice(1).map((end, place) => {
      const start = edges[place] as number;
      return {
        word: text.slice(start, end),
        start: timeAt(start, token.start, token.end),
        end: timeAt(end, token.start, token.end),
        ...(token.alignedAt !== undefined && { alignedAt: timeAt(end, since, token.alignedAt) }),
        ...(begins.get(start) && { begins: true as const }),
      };
    });
  });
}

/** Where the words of a text and the blanks before them begin, and whether the word needs none. */
function wordBeginnings(text: string): ReadonlyMap<number, boolean> {
  const words = wordsOf(text);
  return new Map(
    words.map((word, place) => {
      const before = words[place - 1] ?? { text: '', from: 0 };
      return [before.from + before.text.length, standTogether(before.text, word.text)];
    }),
  );
}

/** Finds the tokens in the text; where that fails, they are one that takes as long as all of them. */
function placedOn(text: string, tokens: readonly HeardToken[]): PlacedToken[] {
  const whole = withWholeLetters(tokens);
  const pattern = new RegExp(`^${whole.map(({ word }) => `(${patternOf(word)})`).join('')}$`, 'u');
  const found = pattern.exec(text)?.slice(1);
  if (!found) return [{ token: tokens.reduce(joined), from: 0, to: text.length }];
  let to = 0;
  return whole.map((token, place) => {
    const from = to;
    to += found[place]?.length ?? 0;
    return { token, from, to };
  });
}

/** Tokens that share letters become one, and a blank goes with the word after it. */
function withWholeLetters(tokens: readonly HeardToken[]): HeardToken[] {
  const whole: HeardToken[] = [];
  for (const token of tokens) {
    const before = whole.at(-1);
    const isOne = before?.word.endsWith(CUT_LETTER) && token.word.startsWith(CUT_LETTER);
    if (before && (isOne || !before.word.trim())) whole[whole.length - 1] = joined(before, token);
    else whole.push(token);
  }
  return whole;
}

const joined = (one: HeardToken, next: HeardToken): HeardToken => ({
  ...next,
  word: one.word + next.word,
  start: one.start,
});

/** A letter was cut into two parts at least, and into four at most. */
const patternOf = (word: string) =>
  word
    .replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&')
    .replace(/\uFFFD+/g, ({ length }) => `[^]{${Math.ceil(length / 4)},${Math.max(1, length >> 1)}}?`);

import type { CaptionWord } from '../../../shared/project/caption.ts';

/** A timed word, as far as it matters for finding it again in a written text. */
export interface AlignmentWord {
  readonly key: string;
  /** Censored: it can stand for any word. */
  readonly hidden: boolean;
  readonly start: number;
  readonly end: number;
}

interface Time {
  readonly start: number;
  readonly end: number;
}

interface Alignment {
  /** For each written word when it is heard, if it was found. */
  readonly timed: (Time | undefined)[];
  /** The place of the last timed word that was needed; -1 for none. */
  readonly used: number;
}

const NUMBERS = new Map(
  (
    'zero one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen sixteen seventeen ' +
    'eighteen nineteen twenty'
  )
    .split(' ')
    .map((word, value) => [word, String(value)]),
);
for (const [place, word] of 'thirty forty fifty sixty seventy eighty ninety'.split(' ').entries()) {
  NUMBERS.set(word, String(30 + 10 * place));
}
const SPELLINGS = new Map([...NUMBERS, ['okay', 'ok'], ['alright', 'allright']]);

/** What two ways of writing a word have in common. */
export function alignmentKey(text: string): string {
  const letters = text
    .normalize('NFKD')
    .toLowerCase()
    .replaceAll('&', 'and')
    .replaceAll('%', 'percent')
    .replace(/[^\p{L}\p{N}]+/gu, '');
  return SPELLINGS.get(letters) ?? letters;
}

export const alignmentWord = ({ text, start, end }: CaptionWord): AlignmentWord => ({
  key: alignmentKey(text),
  hidden: /^\*{2,}$/.test(text),
  start,
  end,
});

/** A match that follows another match. */
const RUN_BONUS = 0.15;
const BETTER_BY = 1e-9;

/** How a match takes its words: one written for one timed, one for two, or two for one. */
const KINDS = { one: [1, 1], split: [1, 2], joined: [2, 1] } as const;
type Kind = keyof typeof KINDS;

interface Cell {
  /** The best alignment up to here that ends with a match, and the best that ends with a word left out. */
  match: number;
  skip: number;
  /** Whether the word left out was a written one. */
  skipsWritten: boolean;
  kind: Kind;
  /** Whether a match came before the match. */
  afterMatch: boolean;
}

/** Finds written words among timed ones, of which both may have some that the other lacks. */
export function alignWords(
  keys: readonly string[],
  expected: readonly number[],
  words: readonly AlignmentWord[],
): Alignment {
  const cells: Cell[][] = [];
  const at = (written: number, timed: number) => cells[written]?.[timed];
  const best = (cell: Cell | undefined) => (cell ? Math.max(cell.match, cell.skip) : -Infinity);

  /** Both count from 1, as the cells do. */
  const gains = (written: number, timed: number): [Kind, number][] => {
    const [before = '', key = ''] = [keys[written - 2], keys[written - 1]];
    const [earlier, word] = [words[timed - 2], words[timed - 1]];
    if (!word) return [];
    const time = (place: number, heard: AlignmentWord) => timeScore(Math.abs(heard.start - (expected[place - 1] ?? 0)));
    const candidates: [Kind, number][] = [];
    const quality = matchQuality(key, word);
    if (quality > 0) candidates.push(['one', quality * time(written, word)]);
    if (key && earlier && !earlier.hidden && !word.hidden && earlier.key + word.key === key) {
      candidates.push(['split', time(written, earlier)]);
    }
    if (before && key && !word.hidden && before + key === word.key)
      candidates.push(['joined', time(written - 1, word)]);
    return candidates;
  };

  for (let written = 0; written <= keys.length; written++) {
    cells.push([]);
    for (let timed = 0; timed <= words.length; timed++) {
      const [above, left] = [best(at(written - 1, timed)), best(at(written, timed - 1))];
      const skip = written + timed === 0 ? 0 : Math.max(above, left);
      const cell: Cell = { match: -Infinity, skip, skipsWritten: above >= left, kind: 'one', afterMatch: false };
      for (const [kind, gain] of written > 0 && timed > 0 ? gains(written, timed) : []) {
        const from = at(written - KINDS[kind][0], timed - KINDS[kind][1]);
        if (!from) continue;
        const afterMatch = from.match + RUN_BONUS > from.skip;
        const score = gain + (afterMatch ? from.match + RUN_BONUS : from.skip);
        if (score > cell.match + BETTER_BY) Object.assign(cell, { match: score, kind, afterMatch });
      }
      cells[written]?.push(cell);
    }
  }
  return traceBack(cells, keys, words);
}

function traceBack(cells: readonly Cell[][], keys: readonly string[], words: readonly AlignmentWord[]): Alignment {
  const timed: (Time | undefined)[] = keys.map(() => undefined);
  let used = -1;
  let written = keys.length;
  let heard = words.length;
  const cell = () => cells[written]?.[heard];
  const endsWithMatch = () => (cell()?.match ?? -Infinity) > (cell()?.skip ?? 0);
  let isMatch = endsWithMatch();
  for (let here = cell(); here && written + heard > 0; here = cell()) {
    if (!isMatch) {
      if (here.skipsWritten) written--;
      else heard--;
      isMatch = endsWithMatch();
      continue;
    }
    used = Math.max(used, heard - 1);
    const { start = 0, end = 0 } = words[heard - 1] ?? {};
    if (here.kind === 'joined') {
      const [first = '', second = ''] = [keys[written - 2], keys[written - 1]];
      const border = start + (end - start) * (first.length / (first.length + second.length));
      timed[written - 2] = { start, end: border };
      timed[written - 1] = { start: border, end };
    } else timed[written - 1] = { start: here.kind === 'split' ? (words[heard - 2]?.start ?? start) : start, end };
    written -= KINDS[here.kind][0];
    heard -= KINDS[here.kind][1];
    isMatch = here.afterMatch;
  }
  return { timed, used };
}

/** By how far a word is from where it was expected, in seconds. */
const timeScore = (distance: number) =>
  distance <= 1.5 ? 1 - 0.03 * distance : Math.max(0.05, 0.955 - 0.45 * (distance - 1.5));

function matchQuality(key: string, { key: heard, hidden }: AlignmentWord): number {
  if (!key) return 0;
  if (hidden) return 0.5;
  if (key === heard) return 1;
  return isNearly(key, heard) ? 0.6 : 0;
}

function isNearly(one: string, other: string): boolean {
  if (Math.min(one.length, other.length) < 4 || Math.abs(one.length - other.length) > 2) return false;
  if (one.startsWith(other) || other.startsWith(one)) return true;
  if (one.length !== other.length) return false;
  return [...one].filter((letter, place) => letter !== other[place]).length <= 1;
}

import { withoutTags } from './brackets.ts';
import { isMostlyIn, lettersOf } from './common-run.ts';
import { meet, type SoundSpan, widened } from './spans.ts';
import type { HeardLine } from './whisper-answer.ts';

/** A line that the model got stuck in, and for how long. */
interface LoopedLine extends SoundSpan {
  readonly line: string;
}

/** How often a line follows itself, and how many words it has, before nobody can have meant it. */
const LEAST_REPEATS = 4;
const LEAST_WORDS = 3;
const MOST_LOOPS = 4;
/** Lines follow each other when there is no more than this between them, in seconds. */
const TOLERANCE = 0.05;
/** How far around a stretch its words may come from, in seconds. */
export const NEARBY = 5;

type TimedLine = HeardLine & SoundSpan;
const isTimed = (line: HeardLine): line is TimedLine => line.start !== undefined && line.end !== undefined;

const loopKey = (text: string) =>
  withoutTags(text, ' ')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();

/** The longest of them, in the order in which they were heard. */
export function loopedLines(lines: readonly HeardLine[]): LoopedLine[] {
  const runs: { line: string; start: number; end: number; count: number }[] = [];
  for (const { text, start, end } of lines.filter(isTimed)) {
    const line = loopKey(text);
    const run = runs.at(-1);
    if (run?.line === line && Math.abs(start - run.end) <= TOLERANCE) {
      run.end = end;
      run.count++;
    } else runs.push({ line, start, end, count: 1 });
  }
  const loops = runs.filter(({ line, count }) => count >= LEAST_REPEATS && line.split(' ').length >= LEAST_WORDS);
  return longest(loops, MOST_LOOPS).map(({ line, start, end }) => ({ line, start, end }));
}

/** The longest of some stretches, back in their order. */
export function longest<Span extends SoundSpan>(spans: readonly Span[], most: number): Span[] {
  const byLength = spans.toSorted((one, other) => other.end - other.start - (one.end - one.start));
  return byLength.slice(0, most).toSorted((one, other) => one.start - other.start);
}

/**
 * Puts what was heard the second time in the place of a loop. `again` counts from `windowStart`. What is left of the
 * loop is marked, so that its words go.
 */
export function replaceLoopedLine(
  lines: readonly HeardLine[],
  again: readonly HeardLine[],
  windowStart: number,
  loop: LoopedLine,
): readonly HeardLine[] {
  const isLooped = (line: HeardLine) =>
    isTimed(line) && line.start >= loop.start && line.end <= loop.end && loopKey(line.text) === loop.line;
  const first = lines.findIndex(isLooped);
  if (first < 0) return lines;

  const heard = again
    .filter(isTimed)
    .map((line) => laterBy(windowStart, line))
    .filter(({ start, end }) => (start + end) / 2 >= loop.start && (start + end) / 2 <= loop.end);
  const text = ` ${heard.map((line) => loopKey(line.text)).join(' ')} `;
  if (occurrences(text, ` ${loop.line} `) >= 2 || loopedLines(heard).length > 0) return lines;

  const around = widened(loop, NEARBY);
  const nearby = lettersOf(lines.filter((line) => !isLooped(line) && isTimed(line) && meet(line, around)));
  const fresh = heard.filter((line) => !isMostlyIn(lettersOf([line]), nearby));
  const marked = lines.map((line): HeardLine => (isLooped(line) ? { ...line, looped: true } : line));
  return marked.toSpliced(first, 0, ...fresh);
}

function laterBy(seconds: number, line: TimedLine): TimedLine {
  return {
    ...line,
    start: line.start + seconds,
    end: line.end + seconds,
    words: line.words.map((token) => ({
      ...token,
      start: token.start + seconds,
      end: token.end + seconds,
      ...(token.alignedAt !== undefined && { alignedAt: token.alignedAt + seconds }),
    })),
  };
}

/** Two that follow each other share the space between them. */
function occurrences(text: string, phrase: string): number {
  let count = 0;
  for (let at = text.indexOf(phrase); at >= 0; at = text.indexOf(phrase, at + phrase.length - 1)) count++;
  return count;
}

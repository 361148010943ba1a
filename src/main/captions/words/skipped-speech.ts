import type { CaptionWord } from '../../../shared/project/caption.ts';
import { hasLetters, withoutTags } from './brackets.ts';
import { isMostlyIn, lettersOf } from './common-run.ts';
import { longest, NEARBY } from './looped-lines.ts';
import { firstEndingAfter, meet, merged, type SoundSpan, widened } from './spans.ts';
import type { HeardLine } from './whisper-answer.ts';

/** In seconds. */
const SHORTEST = 1.5;
const MOST = 8;
const WORD_MARGIN = 0.5;

/** Stretches in which somebody speaks, and no word was heard. */
export function gapsToHearAgain(
  lines: readonly HeardLine[],
  words: readonly CaptionWord[],
  speech: readonly SoundSpan[] | null,
): SoundSpan[] {
  const sounds = lines.flatMap(({ text, start, end }) =>
    text.trim() && !hasLetters(withoutTags(text)) && start !== undefined && end !== undefined ? [{ start, end }] : [],
  );
  const covered = merged([...words.map((word) => widened(word, WORD_MARGIN)), ...sounds]);
  const gaps = (speech ?? []).flatMap((span) => uncovered(span, covered));
  return longest(
    gaps.filter(({ start, end }) => end - start >= SHORTEST),
    MOST,
  );
}

function uncovered({ start, end }: SoundSpan, covered: readonly SoundSpan[]): SoundSpan[] {
  const gaps: SoundSpan[] = [];
  let cursor = start;
  for (let place = firstEndingAfter(covered, start); cursor < end; place++) {
    const next = covered[place] ?? { start: end, end };
    if (next.start > cursor) gaps.push({ start: cursor, end: Math.min(next.start, end) });
    cursor = next.end;
  }
  return gaps;
}

/** The sound to send again for a stretch: the model needs some of what came before. */
export const hearAgainWindow = ({ start, end }: SoundSpan, soundLength: number): SoundSpan => ({
  start: Math.max(0, start - 2),
  end: Math.min(soundLength, end + 0.5),
});

/** Takes in what was heard the second time, unless that only repeats what is said around the stretch. */
export function mergeReheardWords(
  words: readonly CaptionWord[],
  again: readonly CaptionWord[],
  stretch: SoundSpan,
): readonly CaptionWord[] {
  const around = widened(stretch, NEARBY);
  const nearby = words.filter((word) => meet(word, around));
  const fresh = again.filter((word) => {
    const middle = (word.start + word.end) / 2;
    return middle >= stretch.start && middle <= stretch.end && !nearby.some((known) => meet(known, word));
  });
  if (fresh.length === 0 || isMostlyIn(lettersOf(fresh), lettersOf(nearby))) return words;
  return [...words, ...fresh].toSorted((one, other) => one.start - other.start);
}

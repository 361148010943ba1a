import type { CaptionWord } from '../project/caption.ts';
import {
  type CaptionLength,
  type CaptionRules,
  captionRules,
  DEFAULT_CAPTION_RULES,
  type GroupingRules,
} from '../project/caption-rules.ts';
import { EPS } from '../project/time.ts';
import { joinWords } from '../text-words.ts';

/** Words shown together; the times hold the caption offset. */
export interface CaptionChunk {
  start: number;
  end: number;
  text: string;
}

/** Captions with less than this between them follow each other without a gap. */
export const HOLD_SECONDS = 0.3;

/** Groups heard words, given in the order in which they are spoken. */
export function wordsToCaptions(
  words: readonly CaptionWord[],
  length: CaptionLength = 'short',
  offset = 0,
  custom: CaptionRules = DEFAULT_CAPTION_RULES,
): CaptionChunk[] {
  const rules = captionRules(length, custom);
  const groups: CaptionWord[][] = [];
  for (const word of words) {
    const group = groups.at(-1);
    if (group && takes(group, word, rules)) group.push(word);
    else groups.push([word]);
  }
  const chunks = groups.map((group) => {
    const texts = group.map(({ text }) => text);
    return {
      start: Math.max(0, (group[0]?.start ?? 0) + offset),
      end: Math.max(0, (group.at(-1)?.end ?? 0) + offset),
      text: rules.lines === 2 ? twoLines(texts, rules.chars) : joinWords(texts),
    };
  });
  return held(chunks, rules.shortest).filter(({ start, end }) => end > start);
}

function takes(group: readonly CaptionWord[], word: CaptionWord, rules: GroupingRules): boolean {
  const first = group[0];
  const last = group.at(-1);
  if (!first || !last) return true;
  const text = joinWords([...group, word].map((one) => one.text));
  const count = rules.countsUnspaced ? group.length + 1 : text.split(/\s/).length;
  return (
    count <= rules.words &&
    text.length <= rules.chars * rules.lines &&
    word.end - first.start <= rules.longest + EPS &&
    !(rules.pauses && word.start - last.end > rules.pause + EPS) &&
    !rules.breakAfter?.test(last.text)
  );
}

/** Closes short gaps, then gives every chunk its shortest time as far as the next one leaves room. */
function held(chunks: readonly CaptionChunk[], shortest: number): CaptionChunk[] {
  return chunks.map((chunk, index) => {
    const next = chunks[index + 1]?.start ?? Infinity;
    const gap = next - chunk.end;
    const end = gap > 0 && gap < HOLD_SECONDS - EPS ? next : chunk.end;
    return { ...chunk, end: end - chunk.start < shortest ? Math.min(chunk.start + shortest, next) : end };
  });
}

/** Makes a text of words, and breaks one that is longer than a line where its longer half is shortest. */
export function twoLines(words: readonly string[], chars: number): string {
  const text = joinWords(words);
  if (words.length < 2 || text.length <= chars) return text;
  let best = { longer: Infinity, lines: text };
  for (let split = 1; split < words.length; split++) {
    const halves = [joinWords(words.slice(0, split)), joinWords(words.slice(split))];
    const longer = Math.max(...halves.map((half) => half.length));
    if (longer < best.longer) best = { longer, lines: halves.join('\n') };
  }
  return best.lines;
}

import type { CaptionWord } from '../../../shared/project/caption.ts';
import { MAX_WORD_SECONDS } from '../../../shared/project/caption-rules.ts';
import type { HeardWord } from './heard-words.ts';
import { firstEndingAfter, type SoundSpan } from './spans.ts';

/** The least that a word lasts, in seconds. */
const MIN_WORD = 0.05;

/** How long it takes to say a word, in seconds. */
const typicalWordSeconds = (text: string) => Math.min(0.8, 0.1 + 0.06 * (text.match(/[\p{L}\p{N}]/gu)?.length ?? 0));

/** No word begins or ends within a pause. */
export function snapToPauses(words: readonly CaptionWord[], pauses: readonly SoundSpan[]): CaptionWord[] {
  let previousStart = -MIN_WORD;
  return words.map(({ text, ...time }) => {
    let { start, end } = time;
    for (let place = firstEndingAfter(pauses, start); place < pauses.length; place++) {
      const pause = pauses[place] as SoundSpan;
      if (start <= pause.start - 0.3 || pause.end >= end - 0.05) break;
      start = pause.end;
    }
    const last = pauses[firstEndingAfter(pauses, end - 1e-9)];
    if (last && end > last.start && last.start > start) end = last.start;
    const around = pauses[firstEndingAfter(pauses, start)];
    if (around && around.start <= start && end <= around.end) {
      end = around.start;
      start = Math.max(end - typicalWordSeconds(text), previousStart + MIN_WORD);
    }
    previousStart = start;
    return { text, start, end: Math.max(start, end) };
  });
}

/** Servers stretch words over the quiet beside them: which edge is wrong depends on where the word stands. */
export function boundWordLengths(words: readonly CaptionWord[], heard: readonly HeardWord[]): CaptionWord[] {
  let endWasCut = false;
  return words.map((word, place) => {
    const { unmeasured, first, last, segmentStart, afterSentence } = heard[place] as HeardWord;
    const typical = typicalWordSeconds(word.text);
    let { start, end } = word;
    if (unmeasured) start = Math.max(start, end - typical);
    if (first && segmentStart !== undefined && (endWasCut || start < segmentStart - 0.3)) {
      start = Math.min(Math.max(segmentStart, end - typical), end - MIN_WORD);
    }
    endWasCut = false;
    const longest = afterSentence ? Math.max(2 * typical, 0.6) : Math.min(MAX_WORD_SECONDS, Math.max(1, 2 * typical));
    if (end - start > longest) {
      endWasCut = last && !first && !afterSentence;
      if (endWasCut) end = start + typical;
      else start = end - typical;
    }
    return { text: word.text, start: Math.max(0, start), end };
  });
}

/** No word is heard for longer than people speak, or into the next one. */
export function capWordEnds(words: readonly CaptionWord[]): CaptionWord[] {
  return words.map((word, place) => {
    const latest = Math.min(word.end, word.start + MAX_WORD_SECONDS, words[place + 1]?.start ?? Infinity);
    return { ...word, end: Math.max(latest, word.start + MIN_WORD) };
  });
}

import type { CaptionWord } from '../../../shared/project/caption.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { standTogether } from '../../../shared/text-words.ts';
import { bracketRuns, hasLetters, withoutTags } from './brackets.ts';
import { isMadeUpLine, isThanksLine } from './invented-lines.ts';
import type { HeardLine } from './whisper-answer.ts';

/** A word with all that tells whether, and exactly when, it was said. */
export interface HeardWord extends CaptionWord {
  /** The place of its line in the answer. */
  readonly segment: number;
  /** When its line begins; only for a word that ends by an alignment time. */
  readonly segmentStart?: number;
  /** Whether it is the first or the last word of its line. */
  first: boolean;
  last: boolean;
  /** No alignment time came before it: it may begin anywhere. */
  readonly unmeasured: boolean;
  readonly afterSentence: boolean;
  /** When its line was heard, as far as that is known. */
  readonly line?: { readonly start: number; readonly end: number };
  readonly madeUp: boolean;
  readonly thanks: boolean;
}

/** By how much each model's alignment times are late, in seconds. */
const DTW_OFFSETS: Readonly<Record<TranscriptionModel, number>> = {
  'tiny.en': 0.05,
  'small.en': -0.09,
  'large-v3-turbo': -0.085,
};

const SENTENCE_END = /[.!?。！？؟।]["')\]»”’]*$/u;

/** Joins the parts of words, and times each word from the end of the one before to its own. */
export function heardWords(lines: readonly HeardLine[], model: TranscriptionModel): HeardWord[] {
  const words: HeardWord[] = [];
  /** It runs on from line to line. */
  let lastAligned: number | undefined;
  for (const [segment, { text, start: lineStart, end: lineEnd, words: tokens, looped }] of lines.entries()) {
    const line = lineStart === undefined || lineEnd === undefined ? undefined : { start: lineStart, end: lineEnd };
    const madeUp = looped === true || isMadeUpLine(text);
    const thanks = isThanksLine(text);
    for (const [place, token] of tokens.entries()) {
      const aligned = token.alignedAt === undefined ? undefined : token.alignedAt - DTW_OFFSETS[model];
      const before = words.at(-1);
      const begins = token.begins || /^\s/.test(token.word);
      if (before && !begins && (place > 0 || !standTogether(before.text, token.word))) {
        before.text += token.word;
        if (hasLetters(token.word)) before.end = aligned ?? Math.max(before.end, token.end);
      } else if (token.word.trim()) {
        words.push({
          text: token.begins ? token.word : token.word.trim(),
          start: Math.max(0, lastAligned ?? token.start),
          end: aligned ?? Math.max(token.start, token.end),
          segment,
          ...(aligned !== undefined && line && { segmentStart: line.start }),
          first: false,
          last: false,
          unmeasured: lastAligned === undefined && aligned !== undefined,
          afterSentence: before !== undefined && SENTENCE_END.test(before.text),
          ...(line && { line }),
          madeUp,
          thanks,
        });
      }
      lastAligned = aligned ?? lastAligned;
    }
  }
  return withEdges(withoutSoundTags(words));
}

function withoutSoundTags(words: readonly HeardWord[]): HeardWord[] {
  const isInRun = bracketRuns(words);
  return words.filter(({ text }, place) => !isInRun[place] && hasLetters(withoutTags(text)));
}

function withEdges(words: HeardWord[]): HeardWord[] {
  for (const [place, word] of words.entries()) {
    word.first = words[place - 1]?.segment !== word.segment;
    word.last = words[place + 1]?.segment !== word.segment;
  }
  return words;
}

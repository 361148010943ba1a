import type { CaptionWord } from '../../../shared/project/caption.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { heardWords } from './heard-words.ts';
import type { SoundSpan } from './spans.ts';
import { quietStretches } from './speech-mask.ts';
import { spokenWords } from './spoken-words.ts';
import type { HeardLine } from './whisper-answer.ts';
import { boundWordLengths, capWordEnds, snapToPauses } from './word-times.ts';

/** What tells speech from everything else in a sound; null for what could not be found out. */
export interface SpeechMarks {
  readonly mask: Uint8Array | null;
  /** Where the speech detector heard somebody, in order. */
  readonly spans: readonly SoundSpan[] | null;
}

/** The words that were said, each where the sound has it. */
export function cleanHeardWords(
  lines: readonly HeardLine[],
  model: TranscriptionModel,
  { mask, spans }: SpeechMarks,
): CaptionWord[] {
  const all = heardWords(lines, model);
  const heard = all.filter(({ madeUp }) => !madeUp);
  const onSound = mask ? snapToPauses(heard, quietStretches(mask)) : heard;
  const times = capWordEnds(boundWordLengths(onSound, heard));
  const words = heard.map((word, place) => ({ ...word, ...times[place] }));
  const spoken = spans
    ? spokenWords(
        words,
        all.filter(({ madeUp }) => madeUp),
        spans,
      )
    : words;
  return spoken.map(({ text, start, end }) => ({ text, start, end }));
}

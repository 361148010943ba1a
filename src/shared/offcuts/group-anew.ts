import { wordsToCaptions } from '../captions/group-words.ts';
import { wordsRead } from '../captions/words-read.ts';
import type { CaptionWord } from '../project/caption.ts';
import { keptList } from '../project/kept.ts';
import type { CutCaption, Offcut } from '../project/offcut.ts';
import { byStart } from '../project/order.ts';
import type { ProjectSettings } from '../project/settings.ts';

type Grouping = Pick<ProjectSettings, 'captionLength' | 'captionRules'>;

/** Groups the words of offcuts as the captions that show; what the user corrected stays corrected. */
export function groupedAnew(offcuts: Offcut[], grouping: Grouping, newId: () => string): Offcut[] {
  const regrouped = offcuts.map((offcut) => {
    const { captions, captionWords } = offcut;
    const words = captions.toSorted(byStart).flatMap((caption) => caption.words ?? wordsRead(caption, captionWords, 0));
    return { ...offcut, captions: grouped(words, grouping, newId) };
  });
  return keptList(offcuts, regrouped);
}

/** Offcuts after the rest was heard anew: nothing that was written or corrected is left, nor words of another language. */
export function heardAnew(
  offcuts: readonly Offcut[],
  grouping: Grouping,
  newId: () => string,
  isSameLanguage: boolean,
): Offcut[] {
  return offcuts.map((offcut) => {
    // The rest of a word that was cut in two was heard again.
    const captionWords = offcut.captionWords.filter(({ isPart }) => isSameLanguage && !isPart);
    return { ...offcut, captions: grouped(captionWords, grouping, newId), captionWords };
  });
}

function grouped(words: readonly CaptionWord[], grouping: Grouping, newId: () => string): CutCaption[] {
  const chunks = wordsToCaptions(words, grouping.captionLength, 0, grouping.captionRules);
  return chunks.map(({ start, end, text }, index) => {
    const next = chunks[index + 1]?.start ?? Number.POSITIVE_INFINITY;
    return { id: newId(), start, duration: Math.min(end, next) - start, text };
  });
}

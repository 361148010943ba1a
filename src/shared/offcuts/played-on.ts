import type { Caption } from '../project/caption.ts';
import type { Clip } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import type { CutCaption, Offcut } from '../project/offcut.ts';
import { byStart } from '../project/order.ts';
import { clipEnd, MIN_CLIP, sourceEnd, timelineAt } from '../project/time.ts';
import { asBefore, joinWords, splitWords } from '../text-words.ts';
import { meet, piecesBeside } from './pieces.ts';

/**
 * A transition plays on what it took off two clips. Words that were cut off their captions there go back to those; only
 * their time is shorter. A caption of which nothing is left has no place to show.
 */
export function withWordsPlayedOn(project: Project, a: Clip, b: Clip): Project {
  const offset = project.settings.captionOffset;
  const cut = { from: clipEnd(a) + offset, to: clipEnd(a) + offset };
  let { captions } = project;

  function givenBack(part: CutCaption, rest: Caption | undefined): CutCaption {
    const { wholeText, text } = part;
    if (wholeText === undefined || !text) return part;
    const [before, after] = piecesBeside(captions, part, cut, cut);
    const shown = before ?? after ?? rest;
    if (!shown) return part;
    const texts = shown === after ? [text, after.text] : [shown.text, text];
    const whole = { ...shown, text: asBefore(joinWords(texts.flatMap(splitWords)), wholeText) };
    captions = [...captions.filter((caption) => caption !== shown), whole];
    return { ...part, text: '', words: [] };
  }

  /** Where a caption still shows that was left without a word. */
  function restOf({ id, start, duration }: CutCaption, clip: Clip): Caption | undefined {
    const [from, to] = [Math.max(start, clip.in), Math.min(start + duration, sourceEnd(clip))];
    const rest = { id, start: timelineAt(clip, from) + offset, duration: (to - from) / clip.speed, text: '' };
    return rest.duration >= MIN_CLIP ? rest : undefined;
  }

  const offcuts = project.offcuts.map((offcut): Offcut => {
    const isOfA = offcut.clipId === a.id && meet(offcut.from, sourceEnd(a));
    const isOfB = offcut.clipId === b.id && meet(offcut.to, b.in);
    if (!isOfA && !isOfB) return offcut;
    return { ...offcut, captions: offcut.captions.map((part) => givenBack(part, restOf(part, isOfA ? a : b))) };
  });
  return { ...project, captions: captions.toSorted(byStart), offcuts };
}

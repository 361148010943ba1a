import { freeCaptions } from '../captions/held-captions.ts';
import { wordsRead } from '../captions/words-read.ts';
import type { CaptionWord } from '../project/caption.ts';
import type { Clip } from '../project/clip.ts';
import { isOfOne, wholeId } from '../project/cut-ids.ts';
import type { Project } from '../project/document.ts';
import type { CutCaption, Offcut } from '../project/offcut.ts';
import { unclaimed } from '../project/stretches.ts';
import { clipEnd, sourceAt, timelineAt } from '../project/time.ts';
import { type Lying, lyingIn, lyingOn, retimed } from './lying-on.ts';
import { meet } from './pieces.ts';
import { type ClipStretch, playedOnly } from './played.ts';

/** Keeps what lies on the footage that an edit takes off the main track. */
export function withOffcuts(before: Project, after: Project): Project {
  const lost = playedOnly(before.video, after.video);
  if (lost.length === 0) return after;
  const offcuts = [...offcutsOf(before, lost, after.offcuts), ...after.offcuts];
  return { ...after, offcuts: withinReach(offcuts, after.video) };
}

/** What lies on parts of clips, to go with what was cut off before. */
export function offcutsOf(project: Project, parts: readonly ClipStretch[], known: readonly Offcut[]): Offcut[] {
  const lying = lyingIn(freeCaptions(project));
  const marked = markingParts(known);
  return parts.map(({ clip, from, to }) => {
    const { facecams, ...cut } = lyingOn(lying, { from: timelineAt(clip, from), to: timelineAt(clip, to) });
    const isLookedFor = facecams?.length || project.facecamsChecked.includes(clip.mediaId);
    const onFile = retimed({ ...cut, ...(isLookedFor && { facecams }) }, (time) => sourceAt(clip, time));
    return { clipId: clip.id, mediaId: clip.mediaId, from, to, ...marked(onFile) };
  });
}

/** Of what was cut off clips that are gone, only the latest can come back: else a project would grow with each copy. */
function withinReach(offcuts: readonly Offcut[], clips: readonly Clip[]): Offcut[] {
  const here = new Set(clips.map(({ id }) => id));
  const later: Offcut[] = [];
  return offcuts.filter((offcut) => {
    if (here.has(offcut.clipId)) return true;
    const sameFile = later.filter(({ mediaId }) => mediaId === offcut.mediaId);
    later.push(offcut);
    return unclaimed(offcut, sameFile).length > 0;
  });
}

/** What is left of a caption belongs together with what was cut off it before. */
function markingParts(offcuts: readonly Offcut[]): (lying: Lying) => Lying {
  const cut = offcuts.flatMap(({ captions }) => captions);
  const cutIds = new Set(cut.map(({ id }) => wholeId(id)));

  function markedCaption(caption: CutCaption, heard: readonly CaptionWord[]): CutCaption {
    if (!cutIds.has(wholeId(caption.id))) return caption;
    const others = cut.filter((other) => isOfOne(other, caption));
    const [{ wholeText, text } = caption] = others;
    // It takes along the rests that had no word of their own.
    const rests = others.filter(({ text }) => !text);
    const start = rests.find((rest) => meet(clipEnd(rest), caption.start))?.start ?? caption.start;
    const end = clipEnd(rests.find((rest) => meet(rest.start, clipEnd(caption))) ?? caption);
    const words = caption.words ?? wordsRead(caption, heard, 0);
    return { ...caption, start, duration: end - start, words, wholeText: wholeText ?? text };
  }

  return (lying) => ({
    ...lying,
    captions: lying.captions.map((caption) => markedCaption(caption, lying.captionWords)),
  });
}

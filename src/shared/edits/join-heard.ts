import { freeCaptions, holdCaptions } from '../captions/held-captions.ts';
import { unsaid } from '../captions/words-read.ts';
import { withWordsHeard } from '../offcuts/group-anew.ts';
import type { Caption, CaptionWord } from '../project/caption.ts';
import type { Project } from '../project/document.ts';
import { byStart } from '../project/order.ts';
import { clipEnd, MIN_CLIP } from '../project/time.ts';
import { captionsEdited, grouped } from './caption-track.ts';
import { withHeardNoted, wordsThatJoin } from './heard-meanwhile.ts';

/** A clip with captions, after that was heard which came to play in it: it joins what is there. */
export function joinHeard(clip: Project, words: readonly CaptionWord[], heard: Project, newId: () => string): Project {
  const since = wordsThatJoin(words, heard, clip);
  const joined = withWords(clip, since.words, newId);
  const offcuts = withWordsHeard(clip.offcuts, since.cutAway, clip.settings, newId);
  return withHeardNoted({ ...joined, offcuts }, since);
}

/**
 * Where somebody has written or corrected captions, all of them stay as they are; else they are grouped as if everything had
 * been heard at once.
 */
function withWords(given: Project, heard: readonly CaptionWord[], newId: () => string): Project {
  const words = unsaid(given.captionWords, heard);
  // Most steps of a long history play nothing of it, and to group hours of captions for each takes many seconds.
  if (words.length === 0) return given;
  const project = freeCaptions(given);
  const isOwn = captionsEdited(given);
  const captionWords = [...project.captionWords, ...words].toSorted(byStart);

  const placeOf = ({ text, start }: Omit<Caption, 'id'>) => `${start.toFixed(3)} ${text}`;
  const known = new Map(project.captions.map((caption) => [placeOf(caption), caption.id]));
  const made = isOwn ? besideOthers(grouped(project, words), project.captions) : grouped(project, captionWords);
  const captions = made.map((caption) => ({ id: known.get(placeOf(caption)) ?? newId(), ...caption }));
  return holdCaptions({
    ...project,
    captions: isOwn ? [...project.captions, ...captions].toSorted(byStart) : captions,
    captionWords,
  });
}

/** What of captions, given in their order, has room between others. */
function besideOthers(made: readonly Omit<Caption, 'id'>[], others: readonly Caption[]): Omit<Caption, 'id'>[] {
  const inOrder = others.toSorted(byStart);
  let passed = 0;
  let free = Number.NEGATIVE_INFINITY;
  return made.flatMap((caption) => {
    const middle = caption.start + caption.duration / 2;
    let next = inOrder[passed];
    while (next && next.start < middle) {
      free = Math.max(free, clipEnd(next));
      next = inOrder[++passed];
    }
    const start = Math.max(caption.start, free);
    const end = Math.min(clipEnd(caption), next?.start ?? Number.POSITIVE_INFINITY);
    return end - start > MIN_CLIP ? [{ ...caption, start, duration: end - start }] : [];
  });
}

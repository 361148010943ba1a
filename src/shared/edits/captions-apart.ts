import { freeCaptions, holdCaptions } from '../captions/held-captions.ts';
import type { Caption } from '../project/caption.ts';
import type { Project } from '../project/document.ts';
import { byStart } from '../project/order.ts';
import { clipEnd, EPS, isWithin } from '../project/time.ts';
import { cutCaptionTrack } from './retime-captions.ts';

/**
 * Captions go with their footage, others stay in the gaps between it, and an edit can bring the two together. What
 * moved or is new keeps its place; what stayed makes way, with the words heard there, but only where they meet.
 */
export function keepCaptionsApart(before: Project, edited: Project, newId: () => string): Project {
  const { captionOffset } = edited.settings;
  // A new offset moves all alike.
  const isOffset = captionOffset !== before.settings.captionOffset;
  if (edited.captions === before.captions || isOffset || !haveMet(edited.captions)) return edited;

  const after = freeCaptions(edited);
  const places = new Map(freeCaptions(before).captions.map((caption) => [caption.id, caption]));
  const hasStayed = (caption: Caption) => {
    const old = places.get(caption.id);
    return old !== undefined && isWithin(caption, old);
  };
  const moved = oneAfterAnother(after.captions.filter((caption) => !hasStayed(caption)));
  const heardBefore = new Set(before.captionWords);
  const stayed = {
    ...after,
    captions: after.captions.filter(hasStayed),
    captionWords: after.captionWords.filter((word) => heardBefore.has(word)),
  };
  const rest = cutCaptionTrack(
    stayed,
    moved.map(({ start, duration }) => ({ start: start - captionOffset, duration })),
  );

  const taken = new Set(moved.map(({ id }) => id));
  const captions = rest.captions.map((caption) => (taken.has(caption.id) ? { ...caption, id: newId() } : caption));
  const captionWords = after.captionWords.filter((word) => !heardBefore.has(word));
  return holdCaptions({
    ...after,
    captions: [...captions, ...moved].toSorted(byStart),
    captionWords: [...rest.captionWords, ...captionWords].toSorted(byStart),
  });
}

function haveMet(captions: readonly Caption[]): boolean {
  let end = 0;
  return captions.toSorted(byStart).some((caption) => {
    const meets = caption.start < end - EPS;
    end = Math.max(end, clipEnd(caption));
    return meets;
  });
}

/** Each ends where the next begins, at the latest. */
function oneAfterAnother(captions: readonly Caption[]): Caption[] {
  const sorted = captions.toSorted(byStart);
  return sorted.flatMap((caption, index) => {
    const room = (sorted[index + 1]?.start ?? Number.POSITIVE_INFINITY) - caption.start;
    if (room <= EPS) return [];
    return [room < caption.duration ? { ...caption, duration: room } : caption];
  });
}

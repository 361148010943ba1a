import type { Item, Project } from '../project/document.ts';
import { keptList, patched } from '../project/kept.ts';
import type { Graphic } from '../project/layer-rows.ts';
import { videoEnd } from '../project/queries.ts';
import { arrangeTextTracks } from '../project/text-tracks.ts';
import { clipEnd, EPS } from '../project/time.ts';

/** How near to both ends of the main track an item has to come to count as covering it, in seconds. */
const WHOLE_WITHIN = 0.05;

/**
 * Whether an item is meant for the whole of a main track that ends at a time. One that a template put there for longer
 * than that is not: it is for so many seconds of any clip.
 */
export function isWhole(item: Graphic, end: number): boolean {
  const isTimed = item.fromTemplate !== null && end > 0 && clipEnd(item) > end + WHOLE_WITHIN;
  return !isTimed && item.start <= WHOLE_WITHIN && clipEnd(item) >= end - WHOLE_WITHIN;
}

/** Whether a template put an item over the whole main track. It covers whatever is added there too. */
export const growsAlong = (item: Item, end: number): boolean =>
  'fromTemplate' in item && item.fromTemplate !== null && isWhole(item, end);

/** When an item ends that is meant for the whole main track, also while that is empty. */
export const wholeEnd = (project: Project): number => videoEnd(project) || (project.emptiedEnd ?? 0);

/** An item in a room of another length. One that is only for so many seconds doesn't take more than those. */
function lasting<Added extends Graphic>(item: Added, room: number): Added {
  const { fullDuration, ...whole } = item;
  if (fullDuration === undefined || fullDuration > room) return { ...item, duration: room };
  return { ...whole, duration: fullDuration } as Added;
}

/**
 * What a template put over the whole clip goes on covering just that when the main track gets another length, also
 * in the looks that the clip keeps for other templates. Else a clip that was cut shorter would still render at its
 * old length, with nothing but a title in the end.
 */
export function withWholeItems(before: Project, after: Project): Project {
  const old = wholeEnd(before);
  const end = videoEnd(after);
  if (old === 0) return after;
  if (end === 0) return patched(after, { emptiedEnd: old });
  const { emptiedEnd, ...rest } = after;
  const filled = emptiedEnd === undefined ? after : rest;
  if (Math.abs(end - old) <= EPS) return filled;

  const stretched = <Added extends Graphic>(items: Added[]): Added[] =>
    keptList(
      items,
      items.map((item) => (growsAlong(item, old) ? lasting(item, end - item.start) : item)),
    );
  const withStretched = <Look extends Pick<Project, 'texts' | 'overlays' | 'shapes'>>(look: Look): Look => ({
    ...look,
    texts: stretched(look.texts),
    overlays: stretched(look.overlays),
    shapes: stretched(look.shapes),
  });
  const next = arrangeTextTracks(withStretched(filled));
  if (!next.versions) return next;
  const versions = Object.entries(next.versions).map(([key, version]) => [key, withStretched(version)]);
  return { ...next, versions: Object.fromEntries(versions) };
}

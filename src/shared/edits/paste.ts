import { withCopies } from '../offcuts/offcut-edits.ts';
import type { LaneItem, Project } from '../project/document.ts';
import { isGraphicLane } from '../project/layer-rows.ts';
import { findItem, items, textTrack, videoEnd } from '../project/queries.ts';
import type { Aspect } from '../project/settings.ts';
import { clipEnd, overlaps } from '../project/time.ts';
import { beforeEnd, withItems } from './place-items.ts';
import { keepOnFootage } from './retime-facecams.ts';
import { inFrame } from './update-settings.ts';
import { growsAlong } from './whole-items.ts';

const MOST_SHIFTS = 1000;

/**
 * Pastes items as a group, at the time or as soon after it as they have room; answers what stayed, too. They may have
 * been copied from a frame of another shape.
 */
export function pasteItems(
  project: Project,
  entries: readonly LaneItem[],
  time: number,
  newId: () => string,
  copiedAspect: Aspect = project.settings.aspect,
): { project: Project; ids: string[] } {
  const media = new Set(project.media.map(({ id }) => id));
  const isLonger = entries.some(({ lane }) => lane === 'video');
  const usable = entries.filter(({ item }) => {
    // A title over the whole clip will cover what is pasted, too.
    const original = isLonger ? findItem(project, item.id) : undefined;
    if (original && growsAlong(original.item, videoEnd(project))) return false;
    return !('mediaId' in item) || media.has(item.mediaId);
  });
  if (usable.length === 0) return { project, ids: [] };

  const shift = shiftOf(project, usable, Math.max(0, time));
  let next = project;
  const ids: string[] = [];
  const copies = new Map<string, string>();
  for (const entry of usable) {
    const copy = pasted(next, entry, entry.item.start + shift, newId(), copiedAspect);
    next = withItems(next, [copy]);
    ids.push(copy.item.id);
    copies.set(entry.item.id, copy.item.id);
  }
  next = keepOnFootage({ ...next, offcuts: withCopies(next.offcuts, copies) }, ids);
  return { project: next, ids: ids.filter((id) => findItem(next, id)) };
}

/** How far a group moves that is to start at a time. */
function shiftOf(project: Project, entries: readonly LaneItem[], time: number): number {
  const first = Math.min(...entries.map(({ item }) => item.start));
  let shift = time - first;
  for (let tries = 0; tries < MOST_SHIFTS; tries++) {
    const clash = clashOf(project, entries, shift);
    if (clash <= 0) break;
    shift += clash;
  }
  return entries.every(({ lane }) => isGraphicLane(lane)) ? beforeEnd(project, time, first + shift) - first : shift;
}

/** How much further the first item without room has to move. Texts always have room. */
function clashOf(project: Project, entries: readonly LaneItem[], shift: number): number {
  for (const { lane, item } of entries) {
    if (lane === 'texts') continue;
    const moved = { start: item.start + shift, duration: item.duration };
    const inTheWay = items(project, lane).find((other) => overlaps(other, moved));
    if (inTheWay) return clipEnd(inTheWay) - moved.start;
  }
  return 0;
}

function pasted(project: Project, entry: LaneItem, start: number, id: string, copiedAspect: Aspect): LaneItem {
  if (entry.lane === 'texts') {
    const track = textTrack(project, start, entry.item.duration);
    return { lane: 'texts', item: { ...entry.item, id, start, track, followClipId: null } };
  }
  if (entry.lane === 'video') {
    // What was said in it stayed where it was copied.
    const { transition: _, heard: __, ...clip } = entry.item;
    return { lane: 'video', item: { ...clip, id, start } };
  }
  if (entry.lane === 'overlays') {
    const [item = entry.item] = inFrame([entry.item], copiedAspect, project.settings.aspect);
    return { lane: 'overlays', item: { ...item, id, start } };
  }
  return { ...entry, item: { ...entry.item, id, start } } as LaneItem;
}

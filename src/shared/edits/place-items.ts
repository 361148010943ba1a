import { holdCaptions } from '../captions/held-captions.ts';
import type { LaneItem, Project } from '../project/document.ts';
import { type Graphic, isGraphicLane } from '../project/layer-rows.ts';
import { items, videoEnd } from '../project/queries.ts';
import { clipEnd, EPS, MIN_CLIP, type Span } from '../project/time.ts';
import { freeStart } from './free-places.ts';
import { inFreeRow } from './pin-rows.ts';
import { withWholeItems } from './whole-items.ts';

export function withItems(project: Project, entries: readonly LaneItem[]): Project {
  let next = project;
  for (const { lane, item } of entries) {
    const placed = isGraphicLane(lane) ? inFreeRow(next, item as Graphic) : item;
    next = { ...next, [lane]: [...next[lane], placed] };
  }
  // A longer video has room again for captions that its end held.
  return withWholeItems(project, next.video === project.video ? next : holdCaptions(next));
}

/** Adds an item where it was asked to go, if it fits there; else after the last one of its lane. */
export function withItemWhereFree(project: Project, entry: LaneItem): Project {
  const { id, start, duration } = entry.item;
  const free = freeStart(withItems(project, [entry]), id, start);
  const fits = free !== null && Math.abs(free - start) < EPS;
  const after = latestEnd(items(project, entry.lane));
  const next = isGraphicLane(entry.lane) ? beforeEnd(project, start, after, duration) : after;
  const item = { ...entry.item, start: fits ? free : next };
  return withItems(project, [{ ...entry, item } as LaneItem]);
}

/**
 * Where a graphic starts that would have room later than it was wanted. If less of it than these seconds showed there
 * before the video ends, it lies over others: beside a logo that shows all along there is no room but behind the end.
 */
export function beforeEnd(project: Project, wanted: number, later: number, seconds = MIN_CLIP): number {
  const end = videoEnd(project);
  return wanted < end && later + seconds > end + EPS ? wanted : later;
}

export function latestEnd(items: readonly Span[]): number {
  return items.reduce((end, item) => Math.max(end, clipEnd(item)), 0);
}

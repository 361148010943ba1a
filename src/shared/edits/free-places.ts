import { clamp } from '../clamp.ts';
import type { Item, Lane, Project } from '../project/document.ts';
import { graphics, isGraphicLane, visualRows } from '../project/layer-rows.ts';
import { byStart } from '../project/order.ts';
import { isVideoLayer } from '../project/overlay.ts';
import { findItem, items } from '../project/queries.ts';
import { clipEnd, EPS, overlaps, type Span } from '../project/time.ts';

/** Whether two items of a lane share a track, on which a new item has to find room. */
function sameTrack(project: Project, lane: Lane, id: string, otherId: string): boolean {
  const isEither = (item: { id: string }) => item.id === id || item.id === otherId;
  if (lane === 'overlays') return !project.overlays.filter(isEither).some(isVideoLayer);
  if (lane === 'texts') return new Set(project.texts.filter(isEither).map(({ track }) => track)).size === 1;
  return true;
}

/**
 * The items that hold an item back when it moves or is trimmed. A graphic that already overlaps it, as can
 * happen in the last row, does not.
 */
export function rowMates(project: Project, lane: Lane, id: string, rows = visualRows(project)): readonly Item[] {
  if (!isGraphicLane(lane)) return items(project, lane).filter((other) => other.id !== id);
  const item = project[lane].find((graphic) => graphic.id === id);
  return graphics(project).filter(
    (other) => item && other.id !== id && rows.get(other.id) === rows.get(id) && !overlaps(other, item),
  );
}

/** Where the item fits in the gap around the middle of the place it was asked to take, if it fits there. */
export function freeStart(project: Project, id: string, wanted: number): number | null {
  const found = findItem(project, id);
  if (!found) return null;
  const { lane, item } = found;
  const others = items(project, lane).filter((other) => other.id !== id && sameTrack(project, lane, id, other.id));
  const centre = Math.max(0, wanted) + item.duration / 2;

  let from = 0;
  let to = Number.POSITIVE_INFINITY;
  for (const other of others.toSorted(byStart)) {
    if (clipEnd(other) <= centre + EPS) {
      from = Math.max(from, clipEnd(other));
    } else if (other.start >= centre - EPS) {
      to = other.start;
      break;
    } else {
      return null;
    }
  }
  return fits(item, from, to) ? clamp(wanted, from, to - item.duration) : null;
}

/** The free start nearest the wanted one; of two that are equally near, the earlier. */
export function nearestFreeStart(others: readonly Span[], duration: number, wanted: number): number {
  const start = Math.max(0, wanted);
  let best = start;
  let distance = Number.POSITIVE_INFINITY;
  let from = 0;
  const consider = (to: number) => {
    if (!fits({ duration }, from, to)) return;
    const candidate = clamp(start, from, to - duration);
    if (Math.abs(candidate - start) >= distance - EPS) return;
    best = candidate;
    distance = Math.abs(candidate - start);
  };
  for (const other of others.toSorted(byStart)) {
    consider(other.start);
    from = Math.max(from, clipEnd(other));
  }
  consider(Number.POSITIVE_INFINITY);
  return best;
}

function fits(item: Pick<Span, 'duration'>, from: number, to: number): boolean {
  return to - from >= item.duration - EPS;
}

import { clamp } from '../clamp.ts';
import { LANES, type Project } from '../project/document.ts';
import { graphics, isGraphicLane, LAYER_ROWS, visualRows } from '../project/layer-rows.ts';
import { findItem, items } from '../project/queries.ts';
import { EPS, overlaps } from '../project/time.ts';
import { nearestFreeStart, rowMates } from './free-places.ts';
import { followMainTrack } from './main-track.ts';
import { pinRows } from './pin-rows.ts';
import { replaceItem } from './replace-item.ts';

/** Moves an item to the free start nearest the wanted one. Facecam blocks move only with their footage. */
export function moveClip(project: Project, id: string, wanted: number): Project {
  const found = findItem(project, id);
  if (!found || found.lane === 'facecams') return project;
  const { lane, item } = found;
  const pinned = isGraphicLane(lane) ? pinRows(project) : project;
  const start = nearestFreeStart(rowMates(pinned, lane, id), item.duration, wanted);
  if (Math.abs(start - item.start) < EPS) return project;
  return followMainTrack(project, replaceItem(pinned, lane, id, { start }));
}

/** Moves a graphic to another layer row, to the free start nearest the time. */
export function moveToRow(project: Project, id: string, time: number, row: number): Project {
  const found = findItem(project, id);
  if (!found || !isGraphicLane(found.lane)) return project;
  const { lane, item } = found;
  const target = clamp(Math.round(row), 0, LAYER_ROWS - 1);
  const pinned = pinRows(project);
  const rows = visualRows(pinned);
  const others = graphics(pinned).filter((other) => other.id !== id && rows.get(other.id) === target);
  const start = nearestFreeStart(others, item.duration, time);
  if (rows.get(id) === target && Math.abs(start - item.start) < EPS) return pinned;
  return pinRows(replaceItem(pinned, lane, id, { start, row: target }));
}

/**
 * Moves items by one step, all of them or none. With the magnet on, main-track clips may land on others, since
 * the track is packed afterwards.
 */
export function moveItems(project: Project, ids: readonly string[], step: number, magnet = false): Project {
  const listed = new Set(ids);
  const pinned = graphics(project).some(({ id }) => listed.has(id)) ? pinRows(project) : project;
  const rows = visualRows(pinned);
  let next = pinned;
  // Places are judged as they were before the move: a text may have gone along with its clip already.
  for (const lane of LANES) {
    if (lane === 'facecams') continue;
    for (const item of items(pinned, lane).filter(({ id }) => listed.has(id))) {
      const moved = { ...item, start: item.start + step };
      if (moved.start < -EPS) return project;
      const isBlocked = () =>
        rowMates(pinned, lane, item.id, rows).some((other) => !listed.has(other.id) && overlaps(other, moved));
      if (!(magnet && lane === 'video') && isBlocked()) return project;
      next = replaceItem(next, lane, item.id, { start: Math.max(0, moved.start) });
    }
  }
  return followMainTrack(project, next);
}

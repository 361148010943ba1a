import { LANES, type Project } from '../project/document.ts';
import { items, projectLength } from '../project/queries.ts';
import { clipEnd } from '../project/time.ts';

function edges(project: Project, exceptId?: string): number[] {
  return LANES.flatMap((lane) => items(project, lane))
    .filter((item) => item.id !== exceptId)
    .flatMap((item) => [item.start, clipEnd(item)]);
}

/** Every time at which something begins or ends, in order. */
export function editPoints(project: Project): number[] {
  return [...new Set([0, projectLength(project), ...edges(project)])].sort((one, other) => one - other);
}

/** The times that an edge of the dragged item may snap to. */
export function snapPoints(project: Project, draggedId: string, playhead: number): number[] {
  return [0, playhead, ...edges(project, draggedId)];
}

/** The nearest point within the tolerance, the first of two that are equally near; else the time itself. */
export function snap(time: number, points: readonly number[], tolerance: number): number {
  let nearest = time;
  let distance = tolerance;
  for (const point of points) {
    if (Math.abs(point - time) >= distance) continue;
    nearest = point;
    distance = Math.abs(point - time);
  }
  return nearest;
}

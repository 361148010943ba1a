import type { TransitionPlace } from '../../../shared/edits/transition-room.ts';
import type { Project } from '../../../shared/project/document.ts';
import { projectLength } from '../../../shared/project/queries.ts';
import { joins } from '../../../shared/project/transition-windows.ts';

/** A place that a transition can have, and its time. */
export type PlaceInTime = TransitionPlace & { at: number };

export function transitionPlaces(project: Project): PlaceInTime[] {
  if (project.video.length === 0) return [];
  const cuts = joins(project).map(({ a, at }): PlaceInTime => ({ kind: 'join', after: a.id, at }));
  return [{ kind: 'opening', at: 0 }, ...cuts, { kind: 'ending', at: projectLength(project) }];
}

/** The nearest place that is within reach; of two that are equally near, the earlier. */
export function nearestPlace(
  project: Project,
  time: number,
  reach = Number.POSITIVE_INFINITY,
): PlaceInTime | undefined {
  let nearest: PlaceInTime | undefined;
  for (const place of transitionPlaces(project)) {
    const distance = Math.abs(place.at - time);
    if (distance <= reach && (!nearest || distance < Math.abs(nearest.at - time))) nearest = place;
  }
  return nearest;
}

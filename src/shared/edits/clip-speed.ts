import { clamp } from '../clamp.ts';
import { SPEED_MAX, SPEED_MIN } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import { keptList } from '../project/kept.ts';
import { byStart } from '../project/order.ts';
import { isFootage } from '../project/queries.ts';
import { clipEnd, EPS } from '../project/time.ts';
import { captionsOnFootage } from './captions-on-footage.ts';
import { withMainTrack } from './main-track.ts';

/** Plays videos of the main track at a speed. A slower clip pushes the later ones; a faster one leaves a gap. */
export function setClipSpeed(project: Project, ids: readonly string[], speed: number): Project {
  const target = clamp(speed, SPEED_MIN, SPEED_MAX);
  const video = project.video.map((clip) => {
    const changes = ids.includes(clip.id) && isFootage(project, clip) && Math.abs(clip.speed - target) >= EPS;
    return changes ? { ...clip, speed: target, duration: (clip.duration * clip.speed) / target } : clip;
  });
  if (keptList(project.video, video) === project.video) return project;

  let free = 0;
  const apart = video.toSorted(byStart).map((clip) => {
    const placed = clip.start < free ? { ...clip, start: free } : clip;
    free = clipEnd(placed);
    return placed;
  });
  return withMainTrack(project, apart, captionsOnFootage(project, apart));
}

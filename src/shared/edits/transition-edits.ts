import type { Project } from '../project/document.ts';
import {
  DIRECTED_LOOKS,
  TRANSITION_SECONDS,
  type Transition,
  type TransitionDirection,
  type TransitionLook,
} from '../project/transition.ts';
import { type Join, joins } from '../project/transition-windows.ts';
import { longestTransition, overlap, type TransitionPlace } from './transition-room.ts';

/** Edits that change nothing hand back the very project they were given. */

const SELECTION = 'transition:';

/** How the Editor names a transition that is selected. */
export function transitionSelection(place: TransitionPlace): string {
  return SELECTION + (place.kind === 'join' ? place.after : place.kind);
}

export function selectedTransition(selection: string): TransitionPlace | undefined {
  const name = selection.startsWith(SELECTION) ? selection.slice(SELECTION.length) : '';
  if (name === 'opening' || name === 'ending') return { kind: name };
  return name === '' ? undefined : { kind: 'join', after: name };
}

function joinAt(project: Project, place: TransitionPlace): Join | undefined {
  return place.kind === 'join' ? joins(project).find(({ a }) => a.id === place.after) : undefined;
}

export function transitionAt(project: Project, place: TransitionPlace): Transition | undefined {
  return place.kind === 'join' ? joinAt(project, place)?.a.transition : project[place.kind];
}

/** Only the looks that move one way have a direction. */
function directionFor(look: TransitionLook, wanted?: TransitionDirection): TransitionDirection | undefined {
  const usual = DIRECTED_LOOKS[look];
  return usual && (wanted ?? usual);
}

function withTransition(project: Project, place: TransitionPlace, transition: Transition | undefined): Project {
  if (place.kind !== 'join') {
    const { [place.kind]: _, ...rest } = project;
    return transition ? { ...rest, [place.kind]: transition } : rest;
  }
  const video = project.video.map((clip) => {
    if (clip.id !== place.after) return clip;
    const { transition: _, ...rest } = clip;
    return transition ? { ...rest, transition } : rest;
  });
  return { ...project, video };
}

/** Gives a place a look. A transition that is there keeps its length; a new one is as long as usual, or as fits. */
export function setTransition(
  project: Project,
  place: TransitionPlace,
  look: TransitionLook,
  direction?: TransitionDirection,
): Project {
  const join = joinAt(project, place);
  if (place.kind === 'join' && !join) return project;
  const old = transitionAt(project, place);
  const way = directionFor(look, direction ?? old?.direction);
  const transition = (duration: number): Transition => ({ look, duration, ...(way ? { direction: way } : {}) });
  if (join && old) return withTransition(project, place, transition(old.duration));

  const duration = Math.min(old?.duration ?? TRANSITION_SECONDS.default, longestTransition(project, place));
  if (duration < TRANSITION_SECONDS.least - 0.000000001) return project;
  const room = join ? overlap(project, join.a.id, join.b.id, 0, duration) : project;
  return withTransition(room, place, transition(duration));
}

export function setTransitionDuration(project: Project, place: TransitionPlace, seconds: number): Project {
  const old = transitionAt(project, place);
  if (!old) return project;
  const duration = Math.max(TRANSITION_SECONDS.least, Math.min(seconds, longestTransition(project, place)));
  const join = joinAt(project, place);
  const room = join ? overlap(project, join.a.id, join.b.id, old.duration, duration) : project;
  return withTransition(room, place, { ...old, duration });
}

export function setTransitionDirection(
  project: Project,
  place: TransitionPlace,
  direction: TransitionDirection,
): Project {
  const old = transitionAt(project, place);
  return old && DIRECTED_LOOKS[old.look] ? withTransition(project, place, { ...old, direction }) : project;
}

export function removeTransition(project: Project, place: TransitionPlace): Project {
  // A clip may still carry one from when it touched the next clip.
  const old =
    place.kind === 'join' ? project.video.find(({ id }) => id === place.after)?.transition : project[place.kind];
  if (!old) return project;
  const join = joinAt(project, place);
  const room = join ? overlap(project, join.a.id, join.b.id, old.duration, 0) : project;
  return withTransition(room, place, undefined);
}

/** Puts the transition of one place on every join, as long as each allows. */
export function applyTransitionToAll(project: Project, place: TransitionPlace): Project {
  const source = transitionAt(project, place);
  if (!source) return project;
  return joins(project).reduce((changed, { a }) => {
    const join: TransitionPlace = { kind: 'join', after: a.id };
    const dressed = setTransition(changed, join, source.look, source.direction);
    return setTransitionDuration(dressed, join, source.duration);
  }, project);
}

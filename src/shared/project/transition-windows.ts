import type { Clip } from './clip.ts';
import type { Project } from './document.ts';
import { projectLength, sortedClips } from './queries.ts';
import { clipEnd } from './time.ts';
import type { Transition } from './transition.ts';

/** Clips that are less than this apart touch, in seconds. */
const MEET = 0.001;
/** A shorter transition is not played. */
const SHORTEST = 0.02;

/** Two clips of the main track that touch. */
export interface Join {
  a: Clip;
  b: Clip;
  at: number;
}

/** A stretch of the timeline in which a transition plays; its transition lasts exactly as long. */
interface Window {
  from: number;
  to: number;
  transition: Transition;
}

/**
 * Around the cut between a clip going out and a clip coming in. Before the cut the incoming clip already plays what
 * its source has ahead of its in-point; after it the outgoing clip plays on beyond its end.
 */
export interface JoinWindow extends Window {
  kind: 'join';
  a: Clip;
  b: Clip;
  cut: number;
}

/** Out of black at the start of the timeline, or into black at its end. */
export interface EdgeWindow extends Window {
  kind: 'opening' | 'ending';
}

export type TransitionWindow = JoinWindow | EdgeWindow;

export function joins(project: Project): Join[] {
  const clips = sortedClips(project);
  return clips.flatMap((a, index) => {
    const b = clips[index + 1];
    return b && Math.abs(b.start - clipEnd(a)) < MEET ? [{ a, b, at: b.start }] : [];
  });
}

/** Earlier joins come first: a clip between two transitions gives the later one what the earlier one left. */
export function joinWindows(project: Project): JoinWindow[] {
  const taken = new Map<string, number>();
  return joins(project).flatMap(({ a, b, at }) => {
    if (!a.transition) return [];
    const half = Math.min(a.transition.duration / 2, a.duration - (taken.get(a.id) ?? 0), b.duration);
    if (2 * half < SHORTEST) return [];
    taken.set(b.id, half);
    const transition = { ...a.transition, duration: 2 * half };
    return [{ kind: 'join', a, b, cut: at, from: at - half, to: at + half, transition }];
  });
}

export function edgeWindows(project: Project): EdgeWindow[] {
  const length = projectLength(project);
  if (length <= 2 * SHORTEST) return [];
  const windows: EdgeWindow[] = [];
  if (project.opening) {
    const duration = Math.min(project.opening.duration, length / 2);
    windows.push({ kind: 'opening', from: 0, to: duration, transition: { ...project.opening, duration } });
  }
  if (project.ending) {
    const duration = Math.min(project.ending.duration, length / 2);
    windows.push({ kind: 'ending', from: length - duration, to: length, transition: { ...project.ending, duration } });
  }
  return windows;
}

/** The join windows, and one without length at every plain cut at which the preview has to switch files. */
export function previewJoins(project: Project): JoinWindow[] {
  const windows = joinWindows(project);
  const drawn = new Set(windows.map(({ a }) => a.id));
  const cuts = joins(project)
    .filter(({ a, b }) => !drawn.has(a.id) && a.mediaId !== b.mediaId)
    .map(({ a, b, at }): JoinWindow => {
      return { kind: 'join', a, b, cut: at, from: at, to: at, transition: { look: 'crossfade', duration: 0 } };
    });
  return [...windows, ...cuts].sort((one, other) => one.cut - other.cut);
}

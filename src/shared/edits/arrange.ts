import { holdCaptions } from '../captions/held-captions.ts';
import { clamp } from '../clamp.ts';
import type { Clip } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import { byStartThenId } from '../project/order.ts';
import { sortedClips } from '../project/queries.ts';
import { clipEnd, EPS } from '../project/time.ts';
import { captionsOnFootage, playTheSame } from './captions-on-footage.ts';
import { openMainTrack, withMainTrack } from './main-track.ts';
import { withItems } from './place-items.ts';
import { retimeFacecams } from './retime-facecams.ts';

/** Lays main-track clips end to end from 0 in the given order; what lies over a clip goes with it. */
export function arrangeMainTrack(project: Project, ordered: readonly Clip[]): Project {
  const starts = new Map<string, number>();
  let end = 0;
  for (const clip of ordered) {
    if (Math.abs(clip.start - end) > EPS) starts.set(clip.id, end);
    end = (starts.get(clip.id) ?? clip.start) + clip.duration;
  }
  if (starts.size === 0) return project;
  const video = project.video.map((clip) => {
    const start = starts.get(clip.id);
    return start === undefined ? clip : { ...clip, start };
  });
  return withMainTrack(project, video, captionsOnFootage(project, video));
}

/** Closes every gap of the main track, as the magnet does after each edit. */
export function packMainTrack(project: Project): Project {
  const ordered = project.video.toSorted(byStartThenId);
  const packed = arrangeMainTrack(project, ordered);
  if (packed === project) return project;
  const places = new Map(ordered.map(({ id }, place) => [id, place]));
  const place = ({ id }: Clip) => places.get(id) ?? 0;
  return { ...packed, video: packed.video.toSorted((one, other) => place(one) - place(other)) };
}

/**
 * Packs the main track after an edit. Clips that only changed places or speeds can lie over each other by now, or apart, and
 * nobody could tell whose captions and facecams those are there; so these go straight from where they were.
 */
export function packAfterEdit(before: Project, after: Project): Project {
  const packed = packMainTrack(after);
  const { video } = packed;
  const old = new Map(before.video.map((clip) => [clip.id, clip]));
  const isRetimed = after.video.some(({ id, start, speed }) => {
    const clip = old.get(id);
    return clip?.start !== start || clip.speed !== speed;
  });
  if (packed === after || !isRetimed || !playTheSame(before.video, video)) return packed;
  return holdCaptions({ ...packed, ...captionsOnFootage(before, video), facecams: retimeFacecams(before, video) });
}

/** Moves clips to a place in the main track's order, one after the other. */
export function insertOnMain(project: Project, ids: readonly string[], index: number): Project {
  const clips = sortedClips(project);
  const moved = clips.filter(({ id }) => ids.includes(id));
  if (moved.length === 0) return project;
  const others = clips.filter((clip) => !moved.includes(clip));
  return arrangeMainTrack(project, others.toSpliced(clamp(Math.round(index), 0, others.length), 0, ...moved));
}

/** Puts a new clip at the nearest cut and moves what comes after it on; "ends" leaves out where clips begin. */
export function insertAtCut(project: Project, clip: Clip, time: number, cuts: 'edges' | 'ends'): Project {
  const candidates = project.video.flatMap((other) =>
    cuts === 'edges' ? [other.start, clipEnd(other)] : [clipEnd(other)],
  );
  const cut = candidates.reduce(
    (nearest, candidate) => (Math.abs(candidate - time) < Math.abs(nearest - time) ? candidate : nearest),
    0,
  );
  return withItems(openMainTrack(project, cut, clip.duration), [{ lane: 'video', item: { ...clip, start: cut } }]);
}

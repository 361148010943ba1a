import { holdCaptions } from '../captions/held-captions.ts';
import { withHandedOver, withOffcutsBack } from '../offcuts/put-back.ts';
import { withOffcuts } from '../offcuts/take-off.ts';
import type { Clip } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import { followTextClips } from '../project/text-tracks.ts';
import { EPS } from '../project/time.ts';
import { type CaptionTrack, retimeCaptionTrack } from './retime-captions.ts';
import { retimeFacecams } from './retime-facecams.ts';
import { withWholeItems } from './whole-items.ts';

/** Puts in a changed main track, and carries along what belongs to it. */
export function withMainTrack(project: Project, video: Clip[], captionTrack?: CaptionTrack): Project {
  return followMainTrack(project, { ...project, ...captionTrack, video });
}

/**
 * After a change of the main track, facecam blocks go with their footage and texts with the clips they follow. What lay on
 * footage that was taken away is kept until that comes back.
 */
export function followMainTrack(before: Project, after: Project): Project {
  if (after.video === before.video) return after;
  const carried = { ...after, facecams: retimeFacecams(before, after.video) };
  const whole = withHandedOver(withOffcutsBack(before, withOffcuts(before, carried)));
  return followTextClips(withWholeItems(before, holdCaptions(whole)));
}

/** Makes room at a time: what begins there or later moves right. */
export function openMainTrack(project: Project, time: number, room: number): Project {
  const video = project.video.map((clip) => (clip.start >= time - EPS ? { ...clip, start: clip.start + room } : clip));
  const captions = retimeCaptionTrack(project, [
    { from: 0, to: time, at: 0 },
    { from: time, to: Number.POSITIVE_INFINITY, at: time + room },
  ]);
  return withMainTrack(project, video, captions);
}

/** Takes room out: what begins after it moves left, and captions inside it go. */
export function closeMainTrack(project: Project, from: number, to: number): Project {
  if (to - from <= EPS) return project;
  const video = project.video.map((clip) =>
    clip.start >= to - EPS ? { ...clip, start: Math.max(0, clip.start - (to - from)) } : clip,
  );
  const captions = retimeCaptionTrack(project, [
    { from: 0, to: from, at: 0 },
    { from: to, to: Number.POSITIVE_INFINITY, at: from },
  ]);
  return withMainTrack(project, video, captions);
}

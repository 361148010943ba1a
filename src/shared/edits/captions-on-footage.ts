import type { Clip } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import { byStartThenId } from '../project/order.ts';
import { clipEnd, EPS, sourceEnd } from '../project/time.ts';
import { type CaptionTrack, placeIn, type RetimeSection, retimeCaptionTrack } from './retime-captions.ts';

/** Captions and heard words after clips moved or changed their speed: each goes with what is heard under it. */
export const captionsOnFootage = (project: Project, after: readonly Clip[]): CaptionTrack =>
  retimeCaptionTrack(project, sectionsOf(project.video, after));

/** Whether main tracks hold the same clips with the same footage, in whatever order and at whatever speed. */
export function playTheSame(one: readonly Clip[], other: readonly Clip[]): boolean {
  const clips = new Map(one.map((clip) => [clip.id, clip]));
  const isSame = (clip: Clip) => {
    const same = clips.get(clip.id);
    return same?.in === clip.in && Math.abs(sourceEnd(same) - sourceEnd(clip)) <= EPS;
  };
  return one.length === other.length && other.every(isSame);
}

/** Where each stretch of the main track goes; gaps stay, and of clips that lie over each other the first counts. */
function sectionsOf(before: readonly Clip[], after: readonly Clip[]): RetimeSection[] {
  const sections: RetimeSection[] = [];
  let from = 0;
  const moveUntil = (to: number, at: number, pace: number) => {
    if (to - from <= EPS) return;
    const last = sections.at(-1);
    // Few moves differ on a long track, and every caption is looked up in every section.
    const goesOn = last && last.pace === pace && Math.abs(placeIn(last, from) - at) <= EPS;
    if (goesOn) last.to = to;
    else sections.push({ from, to, at, pace });
    from = to;
  };
  for (const clip of before.toSorted(byStartThenId)) {
    const now = after.find(({ id }) => id === clip.id) ?? clip;
    const pace = clip.speed / now.speed;
    moveUntil(clip.start, from, 1);
    moveUntil(clipEnd(clip), now.start + (from - clip.start) * pace, pace);
  }
  moveUntil(Number.POSITIVE_INFINITY, from, 1);
  return sections;
}

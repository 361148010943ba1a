import { withoutRestsOf } from '../offcuts/offcut-edits.ts';
import type { Item, Project } from '../project/document.ts';
import { keptList } from '../project/kept.ts';
import { withMainTrack } from './main-track.ts';
import { cutCaptionTrack } from './retime-captions.ts';

/** Removes items. A main-track clip takes along what belongs to it; the room that it leaves stays open. */
export function deleteClips(project: Project, ids: readonly string[]): Project {
  const clips = project.video.filter(({ id }) => ids.includes(id));
  const gone = new Set(ids);
  const rest = <T extends Item>(list: T[]): T[] =>
    keptList(
      list,
      list.filter(({ id }) => !gone.has(id)),
    );

  const next: Project = {
    ...project,
    overlays: rest(project.overlays),
    texts: rest(project.texts),
    shapes: rest(project.shapes),
    captions: rest(project.captions),
    music: rest(project.music),
    sfx: rest(project.sfx),
    facecams: rest(project.facecams),
    offcuts: keptList(project.offcuts, withoutRestsOf(project.offcuts, ids)),
  };
  return clips.length > 0 ? withMainTrack(next, rest(project.video), cutCaptionTrack(next, clips)) : next;
}

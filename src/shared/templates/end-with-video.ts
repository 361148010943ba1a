import type { Project } from '../project/document.ts';
import { keptList } from '../project/kept.ts';
import type { Graphic } from '../project/layer-rows.ts';
import { videoEnd } from '../project/queries.ts';
import { clipEnd, EPS, MIN_CLIP, type Span } from '../project/time.ts';

/** Whether an item has no room to be seen before a video ends. */
export const isBehind = ({ start }: Span, end: number): boolean => start > end - MIN_CLIP;

/**
 * Cuts what a template has just put on a clip to the clip's video: the file would go on over black for a title that is
 * meant for the end of longer clips. A design holds it all, since the template would lose it.
 */
export function endWithVideo(project: Project): Project {
  const end = videoEnd(project);
  if (end === 0) return project;
  const cut = <Item extends Graphic>(items: Item[]): Item[] => {
    const inside = items.flatMap((item) => {
      if (item.fromTemplate === null || clipEnd(item) <= end + EPS) return [item];
      return isBehind(item, end) ? [] : [{ ...item, duration: end - item.start }];
    });
    return keptList(items, inside);
  };
  return { ...project, texts: cut(project.texts), overlays: cut(project.overlays), shapes: cut(project.shapes) };
}

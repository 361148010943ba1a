import type { Project } from '../project/document.ts';
import type { TemplateFacecam } from '../project/facecam.ts';
import { keptList } from '../project/kept.ts';
import type { Graphic } from '../project/layer-rows.ts';
import { videoEnd } from '../project/queries.ts';
import { clipEnd, EPS, MIN_CLIP, type Span } from '../project/time.ts';
import { restyle } from './restyle.ts';
import type { Template } from './template.ts';

/**
 * Puts a template's look on a clip, whose video ends it: the file would go on over black for a title that is meant for
 * the end of longer clips. In a design nothing is cut, since the template would lose it.
 */
export function restyleClip(
  project: Project,
  template: Template,
  newId: () => string,
  facecam?: TemplateFacecam,
): Project {
  const styled = restyle(project, template, newId, facecam);
  const end = videoEnd(project);
  if (end === 0) return styled;
  const cut = <Item extends Graphic>(items: Item[]): Item[] => {
    const inside = items.flatMap((item) => {
      if (item.fromTemplate === null || clipEnd(item) <= end + EPS) return [item];
      return isBehind(item, end) ? [] : [{ ...item, duration: end - item.start }];
    });
    return keptList(items, inside);
  };
  return { ...styled, texts: cut(styled.texts), overlays: cut(styled.overlays), shapes: cut(styled.shapes) };
}

/** Whether an item has no room to be seen before a video ends. */
export const isBehind = ({ start }: Span, end: number): boolean => start > end - MIN_CLIP;

import type { Project } from '../project/document.ts';
import type { TemplateFacecam } from '../project/facecam.ts';
import { keptList } from '../project/kept.ts';
import type { Graphic } from '../project/layer-rows.ts';
import { videoEnd } from '../project/queries.ts';
import { clipEnd, EPS, MIN_CLIP, type Span } from '../project/time.ts';
import { restyle } from './restyle.ts';
import type { Template } from './template.ts';

/** Puts a template's look on a clip. In a design, whose items the template gets back, nothing is cut. */
export function restyleClip(
  project: Project,
  template: Template,
  newId: () => string,
  facecam?: TemplateFacecam,
): Project {
  return endWithVideo(restyle(project, template, newId, facecam), template, videoEnd(project));
}

/**
 * Cuts what shows when the template says, and not when the user does, to a video that ends at a time: the file would go
 * on over black for a title that is meant for the end of longer clips.
 */
export function endWithVideo<Look extends Pick<Project, 'texts' | 'overlays' | 'shapes'>>(
  look: Look,
  template: Template,
  end: number,
): Look {
  if (end === 0) return look;
  const timings = [template, template.withCam].flatMap((given) =>
    given ? [...given.images, ...given.texts, ...given.shapes].map(({ timing }) => timing) : [],
  );
  const isTimed = ({ start, duration }: Span) =>
    timings.some((timing) => !timing.whole && timing.start === start && timing.duration === duration);
  const cut = <Item extends Graphic>(items: Item[]): Item[] => {
    const inside = items.flatMap((item) => {
      if (item.fromTemplate !== template.id || clipEnd(item) <= end + EPS || !isTimed(item)) return [item];
      return isBehind(item, end) ? [] : [{ ...item, duration: end - item.start, fullDuration: item.duration }];
    });
    return keptList(items, inside);
  };
  return { ...look, texts: cut(look.texts), overlays: cut(look.overlays), shapes: cut(look.shapes) };
}

/** Whether an item has no room to be seen before a video ends. */
export const isBehind = ({ start }: Span, end: number): boolean => start > end - MIN_CLIP;

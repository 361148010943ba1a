import { clipAt, isFootage } from '../../../shared/project/queries.ts';
import type { Editor } from '../controller/editor.ts';

/** Puts the keyboard on the speed of the selected clip, or of the one under the playhead. */
export function focusSpeed({ now, select, set }: Editor): boolean {
  const { project, selection, time } = now();
  if (!project) return false;
  const selected = project.video.find(({ id }) => id === selection.at(-1));
  const clip = selected && isFootage(project, selected) ? selected : clipAt(project, time);
  if (!clip || !isFootage(project, clip)) return false;
  if (clip !== selected) select(clip.id);
  set({ focusSpeed: true, inspectorTab: 'properties' });
  return true;
}

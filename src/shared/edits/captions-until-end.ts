import { type Caption, MIN_CAPTION } from '../project/caption.ts';
import type { Project } from '../project/document.ts';
import { keptList } from '../project/kept.ts';
import { videoEnd } from '../project/queries.ts';
import { clipEnd, EPS } from '../project/time.ts';

/**
 * What only the caption offset would show after the end of the video ends there: else the file went on, over black.
 * What was put there stays.
 */
export function captionsUntilEnd(project: Project): Project {
  const end = videoEnd(project);
  if (end === 0) return project;
  const isLate = (caption: Caption) =>
    clipEnd(caption) > end + EPS && clipEnd(caption) - project.settings.captionOffset <= end + EPS;
  const captions = project.captions.map((caption) => {
    if (!isLate(caption)) return caption;
    const start = Math.min(caption.start, end - MIN_CAPTION);
    return { ...caption, start, duration: end - start };
  });
  return { ...project, captions: keptList(project.captions, captions) };
}

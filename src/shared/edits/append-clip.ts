import type { Project } from '../project/document.ts';
import { CLIP_DEFAULTS } from '../project/item-defaults.ts';
import { OVERLAY_SECONDS } from '../project/overlay.ts';
import { projectLength } from '../project/queries.ts';
import { MIN_CLIP } from '../project/time.ts';
import { withItems } from './place-items.ts';

/** Puts a video or a picture on the main track, after everything that the project holds. */
export function appendClip(project: Project, mediaId: string, newId: () => string): Project {
  const media = project.media.find(({ id }) => id === mediaId);
  if (!media || media.kind === 'audio') return project;
  const duration = media.kind === 'image' ? OVERLAY_SECONDS : media.duration;
  if (duration < MIN_CLIP) return project;
  const clip = { ...CLIP_DEFAULTS, id: newId(), mediaId, start: projectLength(project), duration };
  return withItems(project, [{ lane: 'video', item: clip }]);
}

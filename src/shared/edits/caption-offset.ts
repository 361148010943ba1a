import { freeCaptions, holdCaptions } from '../captions/held-captions.ts';
import type { Project } from '../project/document.ts';

/** Shows all captions earlier or later, as far as the video goes. */
export function setCaptionOffset(project: Project, captionOffset: number): Project {
  const change = captionOffset - project.settings.captionOffset;
  if (change === 0) return project;
  const free = freeCaptions(project);
  const captions = free.captions.map((caption) => ({ ...caption, start: caption.start + change }));
  return holdCaptions({ ...free, settings: { ...project.settings, captionOffset }, captions });
}

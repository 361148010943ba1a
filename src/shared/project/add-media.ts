import type { Project } from './document.ts';
import type { Media } from './media.ts';

/** Adds the files that the project does not have yet. */
export function addMedia(project: Project, media: readonly Media[]): Project {
  const known = new Set(project.media.map(({ path }) => path));
  const added = media.filter(({ path }) => !known.has(path));
  return added.length > 0 ? { ...project, media: [...project.media, ...added] } : project;
}

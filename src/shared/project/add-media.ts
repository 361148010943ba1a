import type { Project } from './document.ts';
import type { Media } from './media.ts';

/** Adds the files that the project does not have yet. */
export function addMedia(project: Project, media: readonly Media[]): Project {
  const known = new Set(project.media.map(({ path }) => path));
  return { ...project, media: [...project.media, ...media.filter(({ path }) => !known.has(path))] };
}

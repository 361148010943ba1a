import type { Project } from '../project/document.ts';

/** Where files were found again, by media id. */
type FoundFiles = Readonly<Record<string, { path: string; name: string }>>;

export function relinkMedia(project: Project, found: FoundFiles): Project {
  if (!project.media.some(({ id }) => id in found)) return project;
  return { ...project, media: project.media.map((media) => ({ ...media, ...found[media.id] })) };
}

/** The files that clips, layers and sounds play or show. */
export const usedMediaIds = ({ video, overlays, music, sfx }: Project): Set<string> =>
  new Set([video, overlays, music, sfx].flat().map(({ mediaId }) => mediaId));

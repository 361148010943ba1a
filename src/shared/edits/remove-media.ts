import type { Project } from '../project/document.ts';
import { laneItems } from '../project/queries.ts';
import { deleteClips } from './delete-clips.ts';

/** Takes a file out of the project, with everything that plays or shows it. */
export function removeMedia(project: Project, mediaId: string): Project {
  const users = laneItems(project).filter(({ item }) => 'mediaId' in item && item.mediaId === mediaId);
  const emptied = deleteClips(
    project,
    users.map(({ item }) => item.id),
  );
  return {
    ...emptied,
    media: emptied.media.filter(({ id }) => id !== mediaId),
    offcuts: emptied.offcuts.filter((offcut) => offcut.mediaId !== mediaId),
  };
}

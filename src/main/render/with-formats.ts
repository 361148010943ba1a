import type { Project } from '../../shared/project/document.ts';
import { formatOf } from '../tools/media-probe.ts';

/** The edit with what its files are now: earlier releases noted nothing of it, and a file may have become another one. */
export async function withFormats(project: Project): Promise<Project> {
  const media = project.media.map(async ({ format: _, ...file }) => ({ ...file, ...(await formatOf(file.path)) }));
  return { ...project, media: await Promise.all(media) };
}

import type { Project } from '../../shared/project/document.ts';
import { buildNewProject } from '../projects/build-project.ts';

/** Hears what a project says before the user asks for it. Automatic captions fill this in once they are there. */
const captions: { prepare: ((project: Project) => Promise<unknown>) | null } = { prepare: null };

const logFailure = (error: unknown) => console.warn('[prepared-captions]', error);

/** Starts on the captions and lets them come in their own time. */
export function prepareCaptions(project: Project) {
  captions.prepare?.(project).catch(logFailure);
}

/** As if the video were a project of its own: that is what most become. */
export function prepareVideoCaptions(path: string) {
  if (captions.prepare) buildNewProject([path]).then(captions.prepare).catch(logFailure);
}

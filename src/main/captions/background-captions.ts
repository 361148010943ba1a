import type { Project } from '../../shared/project/document.ts';

/** Hears what a project says before the user asks for it. Automatic captions fill this in once they are there. */
const captions: { prepare: ((project: Project) => Promise<unknown>) | null } = { prepare: null };

const logFailure = (error: unknown) => console.warn('[prepared-captions]', error);

/** Starts on the captions and lets them come in their own time. */
export function prepareCaptions(project: Project) {
  captions.prepare?.(project).catch(logFailure);
}

/** The same for a project that is made for its captions alone. */
export function prepareCaptionsOf(build: () => Promise<Project>) {
  if (captions.prepare) build().then(captions.prepare).catch(logFailure);
}

import type { Project } from '../../shared/project/document.ts';
import { projectCaptions } from './queue/request-captions.ts';

type BackgroundUrgency = 'wanted' | 'background';

const logFailure = (error: unknown) => console.warn('[prepared-captions]', error);

/** Hears what a project says before the user asks for it; "wanted" when its captions will be shown as soon as it opens. */
export function prepareCaptions(project: Project, urgency: BackgroundUrgency = 'background') {
  projectCaptions(project, { urgency }).catch(logFailure);
}

/** The same for a project that is made for its captions alone. */
export function prepareCaptionsOf(build: () => Promise<Project>, urgency?: BackgroundUrgency) {
  build()
    .then((project) => prepareCaptions(project, urgency))
    .catch(logFailure);
}

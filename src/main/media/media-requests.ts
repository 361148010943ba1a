import { chooseFiles } from '../core/choose-files.ts';
import type { Handlers } from '../core/handlers.ts';
import { newProjectHandlers } from '../projects/new-project.ts';
import { prepareCaptions } from './background-captions.ts';
import { buildNewProject } from './build-project.ts';

/** What the media library answers. */
export const mediaRequests: Handlers<'newProject'> = {
  ...newProjectHandlers({ buildNewProject, prepareCaptions, chooseFiles }),
};

import type { templateRequests } from '../../bridge/channels/templates.ts';
import { templateMessages } from '../../shared/templates/template-messages.ts';
import type { Handlers } from '../core/handlers.ts';
import { translate } from '../core/translate.ts';
import { templateSampleProject } from './sample-project.ts';
import { templatePatch } from './template-patch.ts';
import {
  copyTemplate,
  createTemplate,
  loadTemplates,
  patchTemplate,
  removeTemplate,
  rewriteTemplate,
} from './template-store.ts';

/** Every answer is the whole document, which the page takes as its new copy. */
export const templateHandlers: Handlers<keyof typeof templateRequests> = {
  listTemplates: loadTemplates,
  saveTemplate: (project, name, camProject, facecam) =>
    createTemplate(name || translate(templateMessages.template), project, camProject, facecam),
  overwriteTemplate: (id, project, camProject, facecam) => rewriteTemplate(id, project, camProject, facecam),
  updateTemplate: (id, patch) => patchTemplate(id, templatePatch(patch)),
  duplicateTemplate: (id) => copyTemplate(id),
  templateSample: templateSampleProject,
  // The table's check leaves an empty id of anything that is no text.
  deleteTemplate: (id) => (id === '' ? loadTemplates() : removeTemplate(id)),
};

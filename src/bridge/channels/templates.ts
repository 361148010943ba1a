import { z } from 'zod';
import { type Project, ProjectSchema } from '../../shared/project/document.ts';
import { TEMPLATE_FACECAM, type TemplateFacecam } from '../../shared/project/facecam.ts';
import type { TemplatesDocument } from '../../shared/templates/templates-document.ts';
import { request } from '../channel.ts';
import { Anything, optional, orNone, Text } from '../checks.ts';

const Facecam = orNone(z.enum(TEMPLATE_FACECAM));
/** No template has this id, and so it leaves the templates as they are. */
const TemplateId = Text.catch('');

export const templateRequests = {
  listTemplates: request<() => TemplatesDocument>('templates:list', [], { beforeSignIn: true }),
  saveTemplate: request<
    (project: Project, name?: string, camProject?: Project, facecam?: TemplateFacecam) => TemplatesDocument
  >('templates:save', [ProjectSchema, orNone(z.string().trim()), optional(ProjectSchema), Facecam]),
  updateTemplate: request<(id: string, patch: unknown) => TemplatesDocument>('templates:update', [
    TemplateId,
    Anything,
  ]),
  overwriteTemplate: request<
    (id: string, project: Project, camProject?: Project, facecam?: TemplateFacecam) => TemplatesDocument
  >('templates:overwrite', [TemplateId, ProjectSchema, optional(ProjectSchema), Facecam]),
  duplicateTemplate: request<(id: string) => TemplatesDocument>('templates:duplicate', [TemplateId]),
  deleteTemplate: request<(id: string) => TemplatesDocument>('templates:delete', [TemplateId]),

  /** A project to design a new template on; null when no video for it could be had. */
  templateSample: request<() => Project | null>('templates:sample', []),
};

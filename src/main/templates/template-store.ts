import { randomUUID } from 'node:crypto';
import { linkTemplate } from '../../shared/accounts/groups.ts';
import type { Project } from '../../shared/project/document.ts';
import type { TemplateFacecam } from '../../shared/project/facecam.ts';
import { SafeIdSchema } from '../../shared/project/fields.ts';
import { badgeOf } from '../../shared/templates/badge.ts';
import type { Template } from '../../shared/templates/template.ts';
import { parseTemplatesDocument, type TemplatesDocument } from '../../shared/templates/templates-document.ts';
import { accountsNow, commitAccounts, showAccounts } from '../accounts/accounts-store.ts';
import { createDocument } from '../core/document.ts';
import { inUserData } from '../core/user-data.ts';
import { makeTemplate } from './make-template.ts';
import type { TemplatePatch } from './template-patch.ts';
import { copyTemplatePictures, withCopiedPictures } from './template-pictures.ts';

const document = createDocument(() => inUserData('templates.json'), parseTemplatesDocument);

export const loadTemplates = document.load;
/** Only once they have been loaded. */
export const templatesNow = document.now;
/** Called after every change that was saved. */
export const onTemplatesChanged = document.onSaved;

/** Puts another document in the place of the present one, as sync does. */
export const saveTemplates = (templates: TemplatesDocument) => document.change(() => templates);

/** Files may have been copied since an edit began, so it is made to the templates as they are by now. */
const change = (edit: (templates: readonly Template[]) => Template[]) =>
  document.change(({ templates }) => ({ version: 1, templates: edit(templates) }));

const findTemplate = async (id: string) => (await loadTemplates()).templates.find((template) => template.id === id);

export async function createTemplate(
  name: string,
  project: Project,
  camProject?: Project,
  facecam?: TemplateFacecam,
): Promise<TemplatesDocument> {
  const id = randomUUID();
  const pictures = await copyTemplatePictures(id, camProject ? [project, camProject] : [project]);
  const template = makeTemplate(id, name, project, pictures, Date.now(), camProject, facecam);
  return change((templates) => [template, ...templates]);
}

/** Designs a template anew; its name and its badge stay. */
export async function rewriteTemplate(
  id: string,
  project: Project,
  camProject?: Project,
  facecam?: TemplateFacecam,
): Promise<TemplatesDocument> {
  if (!(await findTemplate(id))) return loadTemplates();
  const pictures = await copyTemplatePictures(id, camProject ? [project, camProject] : [project]);
  const rewritten = (old: Template): Template => {
    const choice = facecam ?? old.facecam;
    const made = makeTemplate(id, old.name, project, pictures, Date.now(), camProject, choice);
    return { ...made, favorite: old.favorite, ...badgeOf(old) };
  };
  return change((templates) => templates.map((template) => (template.id === id ? rewritten(template) : template)));
}

export function patchTemplate(id: string, patch: TemplatePatch): Promise<TemplatesDocument> {
  return change((templates) =>
    templates.map((template) => (template.id === id ? { ...template, ...patch, updatedAt: Date.now() } : template)),
  );
}

export async function copyTemplate(id: string): Promise<TemplatesDocument> {
  const template = await findTemplate(id);
  if (!template) return loadTemplates();
  const copy = await withCopiedPictures(template, randomUUID());
  const named = { ...copy, name: `${template.name} copy`, favorite: false, updatedAt: Date.now() };
  return change((templates) => [named, ...templates]);
}

/** Removes a template, also from the account groups that used it. */
export async function removeTemplate(id: string): Promise<TemplatesDocument> {
  SafeIdSchema.parse(id);
  const accounts = accountsNow();
  if (accounts.groups.some(({ templateId }) => templateId === id)) {
    await commitAccounts(linkTemplate(accounts, id, []));
    showAccounts();
  }
  return change((templates) => templates.filter((template) => template.id !== id));
}

export async function addTemplateIfMissing(template: Template): Promise<TemplatesDocument> {
  if (await findTemplate(template.id)) return loadTemplates();
  return change((templates) => [...templates, template]);
}

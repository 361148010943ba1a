import type { BrandGroup } from '../accounts/accounts-document.ts';
import type { Project } from '../project/document.ts';
import type { Template } from '../templates/template.ts';
import { versionOf } from './version-of.ts';

/** A look other than the clip's own, and the account groups whose files get it. */
export interface AccountLook {
  template: Template;
  groupIds: string[];
}

export function accountLooks(
  project: Project,
  groups: readonly Pick<BrandGroup, 'id' | 'templateId'>[],
  templates: readonly Template[],
): AccountLook[] {
  if (groups.length < 2) return [];
  const looks: AccountLook[] = [];
  for (const { id, templateId } of groups) {
    const template = restyleFor(project, templateId, templates);
    if (!template) continue;
    const look = looks.find((look) => look.template === template);
    if (look) look.groupIds.push(id);
    else looks.push({ template, groupIds: [id] });
  }
  return looks;
}

/** The template that a group's files need, unless the clip wears it anyway. */
function restyleFor(project: Project, templateId: string | null, templates: readonly Template[]): Template | null {
  if (templateId === null || templateId === project.template?.id) return null;
  return templates.find(({ id }) => id === templateId) ?? null;
}

/** The template of a group's file; null for the clip as it is, as the default folder gets it. */
export function fileTemplate(looks: readonly AccountLook[], groupId: string | null): Template | null {
  return looks.find(({ groupIds }) => groupId !== null && groupIds.includes(groupId))?.template ?? null;
}

export function fileOf(clip: Project, template: Template | null): Project {
  return template ? versionOf(clip, template) : clip;
}

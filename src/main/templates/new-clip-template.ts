import type { Template } from '../../shared/templates/template.ts';
import { templateForClip, templateMakesCaptions } from '../../shared/templates/template-for-clip.ts';
import { accountsNow } from '../accounts/accounts-store.ts';
import { currentSettings } from '../core/settings.ts';
import { loadTemplates } from './template-store.ts';

/** Whether a new clip of the streamer gets captions as soon as the Editor opens it. */
export async function captionsOnOpenFor(streamerId: string | null): Promise<boolean> {
  const { templates } = await loadTemplates();
  return templateMakesCaptions(streamerId, currentSettings().defaultTemplateId, accountsNow().groups, templates);
}

/** The look that a new clip of the streamer gets, if any. */
export async function newClipTemplate(streamerId: string | null): Promise<Template | undefined> {
  const { templates } = await loadTemplates();
  const id = templateForClip(streamerId, accountsNow().groups, currentSettings().defaultTemplateId, templates);
  return templates.find((template) => template.id === id);
}

/** Whether the template that a new clip of the streamer gets leaves room for facecams. */
export const templateUsesFacecam = async (streamerId: string | null): Promise<boolean> =>
  (await newClipTemplate(streamerId))?.facecam !== 'without';

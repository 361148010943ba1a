import { templateForClip, templateMakesCaptions } from '../../shared/templates/template-for-clip.ts';
import { accountsNow } from '../accounts/accounts-store.ts';
import { currentSettings } from '../core/settings.ts';
import { loadTemplates } from './template-store.ts';

/** Whether a new clip of the streamer gets captions as soon as the Editor opens it. */
export async function captionsOnOpenFor(streamerId: string | null): Promise<boolean> {
  const { templates } = await loadTemplates();
  return templateMakesCaptions(streamerId, currentSettings().defaultTemplateId, accountsNow().groups, templates);
}

/** Whether the template that a new clip of the streamer gets leaves room for facecams. */
export async function templateUsesFacecam(streamerId: string | null): Promise<boolean> {
  const { templates } = await loadTemplates();
  const id = templateForClip(streamerId, accountsNow().groups, currentSettings().defaultTemplateId, templates);
  return templates.find((template) => template.id === id)?.facecam !== 'without';
}

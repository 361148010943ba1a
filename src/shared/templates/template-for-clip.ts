import type { BrandGroup } from '../accounts/accounts-document.ts';
import type { Project } from '../project/document.ts';
import type { Template } from './template.ts';

type Groups = readonly Pick<BrandGroup, 'streamerIds' | 'templateId'>[];

/** The template that a new clip of a streamer gets. */
export function templateForClip(
  streamerId: string | null,
  groups: Groups,
  defaultTemplateId: string | null,
  templates: readonly Template[],
): string | null {
  const known = (id: string | null) => (templates.some((template) => template.id === id) ? id : null);
  const [only, ...others] = groups.length === 1 ? groups : groupsOf(streamerId, groups);
  const shared = only && others.every(({ templateId }) => templateId === only.templateId) ? only.templateId : null;
  return known(shared) ?? known(defaultTemplateId);
}

/** Whether a new clip gets captions as soon as the Editor opens it. */
export function templateMakesCaptions(
  streamerId: string | null,
  defaultTemplateId: string | null,
  groups: Groups,
  templates: readonly Template[],
): boolean {
  const wanted = [defaultTemplateId, ...groupsOf(streamerId, groups).map(({ templateId }) => templateId)];
  return templates.some((template) => wanted.includes(template.id) && templateLookCaptions(template));
}

function templateLookCaptions({ look, withCam, facecam }: Template): boolean {
  return look.addCaptions || (facecam !== 'without' && withCam?.look.addCaptions === true);
}

/** Whether the project's look asks for captions that it does not have, and there is sound to make them from. */
export function makesCaptions(project: Project): boolean {
  const heard = new Set(project.media.filter(({ hasAudio }) => hasAudio).map(({ id }) => id));
  return (
    project.settings.addCaptions &&
    project.captions.length === 0 &&
    project.video.some(({ mediaId }) => heard.has(mediaId))
  );
}

function groupsOf(streamerId: string | null, groups: Groups): Groups {
  return streamerId === null ? [] : groups.filter(({ streamerIds }) => streamerIds.includes(streamerId));
}

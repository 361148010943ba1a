import type { Bridge } from '../../../bridge/bridge.ts';
import type { DrawnImage, RenderName } from '../../../bridge/channels/render.ts';
import type { BrandGroup } from '../../../shared/accounts/accounts-document.ts';
import type { Project } from '../../../shared/project/document.ts';
import type { Template } from '../../../shared/templates/template.ts';
import { accountLooks, fileOf, fileTemplate } from '../../../shared/versions/account-looks.ts';

interface RenderServices extends Pick<Bridge, 'addToQueue'> {
  /** Draws the texts, shapes and captions of a project for the render. */
  readonly drawnImages: (project: Project) => Promise<DrawnImage[]>;
}

/** Queues one render for each look that the files need; answers the ids of the jobs. */
export async function queueVersions(
  clip: Project,
  targets: readonly RenderName[],
  groups: readonly BrandGroup[],
  templates: readonly Template[],
  { addToQueue, drawnImages }: RenderServices,
): Promise<string[]> {
  const looks = accountLooks(clip, groups, templates);
  const targetsByLook = new Map<Template | null, RenderName[]>();
  for (const target of targets) {
    const template = fileTemplate(looks, target.groupId);
    targetsByLook.set(template, [...(targetsByLook.get(template) ?? []), target]);
  }

  // A font that cannot be loaded stops everything, so all is drawn before anything is queued.
  const jobs: { file: Project; names: RenderName[]; images: DrawnImage[] }[] = [];
  for (const [template, names] of targetsByLook) {
    const file = fileOf(clip, template);
    jobs.push({ file, names, images: await drawnImages(file) });
  }
  const ids: string[] = [];
  for (const { file, names, images } of jobs) {
    const groupIds = names.map(({ groupId }) => groupId);
    ids.push(await addToQueue(file, groupIds, images, names));
  }
  return ids;
}

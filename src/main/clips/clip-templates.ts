import { randomUUID } from 'node:crypto';
import type { ClipRecord } from '../../shared/clips/clips-document.ts';
import type { Project } from '../../shared/project/document.ts';
import { applyTemplate } from '../../shared/templates/apply-template.ts';
import { makesCaptions } from '../../shared/templates/template-for-clip.ts';
import { prepareCaptions } from '../captions/background-captions.ts';
import { buildNewProject } from '../projects/build-project.ts';
import { updateProject, writeProject } from '../projects/project-store.ts';
import { loadTemplates } from '../templates/template-store.ts';
import { findClip, patchClip } from './clips-store.ts';
import { rememberClipSource } from './open-clip.ts';

/** Puts a template on clips, also on those that were never opened. Answers how many wear it now. */
export async function applyTemplateToClips(clipIds: readonly string[], templateId: string): Promise<number> {
  const { templates } = await loadTemplates();
  const template = templates.find(({ id }) => id === templateId);
  if (!template) return 0;
  const dress = (project: Project): Project => {
    const dressed = applyTemplate(project, template, randomUUID);
    return { ...dressed, captionsOnOpen: project.captionsOnOpen || makesCaptions(dressed) };
  };

  let count = 0;
  for (const id of clipIds) {
    const clip = await findClip(id);
    if (!clip || clip.removedAt !== null) continue;
    const isDressed = clip.projectId !== null && (await updateProject(clip.projectId, dress));
    if (isDressed || (await makeProject(clip, dress))) count += 1;
  }
  return count;
}

/** Without opening it in the Editor. Fails for a file that can't be read. */
async function makeProject(clip: ClipRecord, dress: (project: Project) => Project): Promise<boolean> {
  rememberClipSource(clip);
  const built = await buildNewProject([clip.path], clip.streamerId, clip.note);
  if (built.video.length === 0) return false;
  const project = dress({ ...built, fitTimeline: true });
  await writeProject(project);
  await patchClip(clip.id, { projectId: project.id });
  if (project.captionsOnOpen) prepareCaptions(project);
  return true;
}

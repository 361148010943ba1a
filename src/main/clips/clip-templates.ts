import { randomUUID } from 'node:crypto';
import type { ClipRecord } from '../../shared/clips/clips-document.ts';
import type { Project } from '../../shared/project/document.ts';
import { applyTemplate } from '../../shared/templates/apply-template.ts';
import type { Template } from '../../shared/templates/template.ts';
import { makesCaptions } from '../../shared/templates/template-for-clip.ts';
import { prepareCaptions } from '../captions/background-captions.ts';
import { buildNewProject } from '../projects/build-project.ts';
import { updateProject, writeProject } from '../projects/project-store.ts';
import { loadTemplates } from '../templates/template-store.ts';
import { findClip, loadClips, patchClip } from './clips-store.ts';
import { inTurn, rememberClipSource } from './open-clip.ts';

/** Clips that are about to get a template. */
const waiting = new Map<string, () => Promise<boolean>>();

/** A clip that opens meanwhile comes first: the Editor would save it as it was. */
export function dressFirst(clipId: string) {
  const dressNow = waiting.get(clipId);
  // If it fails, whoever asked for the template hears of it.
  if (dressNow) inTurn(dressNow).catch(() => {});
}

/** Puts a template on clips, also on those that were never opened. Answers those that wear it now. */
export async function applyTemplateToClips(clipIds: readonly string[], templateId: string): Promise<string[]> {
  const dressWith = loadTemplates().then(({ templates }) => templates.find(({ id }) => id === templateId));
  const dressings = new Map(
    clipIds.map((clipId) => [
      clipId,
      once(async () => {
        const template = await dressWith;
        return template ? dressClip(clipId, (project) => dressed(project, template)) : false;
      }),
    ]),
  );
  // Before anything is awaited: the next request may already open one of them.
  for (const [id, dressing] of dressings) waiting.set(id, dressing);
  const worn: string[] = [];
  try {
    for (const id of await newOnesLast(clipIds)) {
      const dressing = dressings.get(id);
      if (dressing && (await inTurn(dressing))) worn.push(id);
    }
  } finally {
    for (const [id, dressing] of dressings) if (waiting.get(id) === dressing) waiting.delete(id);
  }
  return worn;
}

function dressed(project: Project, template: Template): Project {
  const worn = applyTemplate(project, template, randomUUID);
  return { ...worn, captionsOnOpen: project.captionsOnOpen || makesCaptions(worn) };
}

/** Those that have a project take no time, and the Editor may be about to show one of them. */
async function newOnesLast(clipIds: readonly string[]): Promise<readonly string[]> {
  const { clips } = await loadClips();
  const isNew = (id: string) => !clips.find((clip) => clip.id === id)?.projectId;
  return [...new Set(clipIds)].toSorted((one, other) => Number(isNew(one)) - Number(isNew(other)));
}

function once<Result>(work: () => Promise<Result>): () => Promise<Result> {
  let result: Promise<Result> | undefined;
  return () => {
    result ??= work();
    return result;
  };
}

async function dressClip(id: string, dress: (project: Project) => Project): Promise<boolean> {
  const clip = await findClip(id);
  if (!clip || clip.removedAt !== null) return false;
  const isDressed = clip.projectId !== null && (await updateProject(clip.projectId, dress));
  return isDressed || makeProject(clip, dress);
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

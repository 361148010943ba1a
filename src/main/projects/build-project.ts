import { randomUUID } from 'node:crypto';
import { appendClip } from '../../shared/edits/append-clip.ts';
import { addMedia } from '../../shared/project/add-media.ts';
import type { Project } from '../../shared/project/document.ts';
import { emptyProject } from '../../shared/project/empty-project.ts';
import { projectMessages } from '../../shared/project/project-messages.ts';
import { applyTemplate } from '../../shared/templates/apply-template.ts';
import { translate } from '../core/translate.ts';
import { mediaItemsOf } from '../media/import-media.ts';
import { registerMedia } from '../media/media-files.ts';
import { newClipTemplate } from '../templates/new-clip-template.ts';

/** An unsaved project of the files that can be read, in a row, in the look that the streamer's clips get. */
export async function buildNewProject(
  paths: readonly string[],
  streamerId: string | null = null,
  note: string | null = null,
): Promise<Project> {
  const items = await mediaItemsOf(paths);
  const name = items[0]?.name.replace(/\.[^.]*$/, '') || translate(projectMessages.untitled);
  const empty = { ...emptyProject(randomUUID(), name), streamerId, note };
  const plain = items.reduce((project, { id }) => appendClip(project, id, randomUUID), addMedia(empty, items));
  const template = await newClipTemplate(streamerId);
  if (!template) return plain;
  const project = applyTemplate(plain, template, randomUUID);
  // The template may have brought pictures of its own.
  registerMedia(project.media);
  return project;
}

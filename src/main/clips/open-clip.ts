import type { ClipRecord } from '../../shared/clips/clips-document.ts';
import type { Project } from '../../shared/project/document.ts';
import type { Media } from '../../shared/project/media.ts';
import { rememberSource, sourceOf } from '../media/capture-sources.ts';
import { mediaItemsOf } from '../media/import-media.ts';
import { newProjectFromFiles } from '../projects/new-project.ts';
import { openProjectById } from '../projects/project-store.ts';
import { findClip, patchClip } from './clips-store.ts';

/** Nothing when there is no such clip. */
type Opened = Project | 'unreadable' | null;
let lastTurn: Promise<unknown> = Promise.resolve();

/** Whatever may make a project for a clip waits for its turn: a clip with two would lose what is done to one of them. */
export function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
  const turn = lastTurn.then(work);
  lastTurn = turn.catch(() => {});
  return turn;
}

/** Opens the clip's project in the Editor, and makes it one first when it has none. What was asked for last stays open. */
export const projectForClip = (clipId: string): Promise<Opened> => inTurn(() => openProjectOf(clipId));

async function openProjectOf(clipId: string): Promise<Opened> {
  const clip = await findClip(clipId);
  if (!clip) return null;
  const opened = clip.projectId !== null && (await openProjectById(clip.projectId));
  if (opened) return opened;
  rememberClipSource(clip);
  const project = await newProjectFromFiles([clip.path], clip.streamerId, clip.note);
  if (project !== 'unreadable') await patchClip(clipId, { projectId: project.id });
  return project;
}

/** The clip's file, as something to add to the open project. */
export async function clipMediaItem(clipId: string): Promise<Media | null> {
  const clip = await findClip(clipId);
  if (!clip || clip.removedAt !== null) return null;
  rememberClipSource(clip);
  const [item] = await mediaItemsOf([clip.path]);
  return item ?? null;
}

/** Files forget where they come from when Strovia quits; their clips don't. */
export function rememberClipSource({ path, source }: ClipRecord) {
  if (source && !sourceOf(path)) rememberSource(path, source);
}

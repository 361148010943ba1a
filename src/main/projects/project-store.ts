import { randomUUID } from 'node:crypto';
import type { Project } from '../../shared/project/document.ts';
import { emptyProject } from '../../shared/project/empty-project.ts';
import { SafeIdSchema } from '../../shared/project/fields.ts';
import { withNote } from '../../shared/project/note.ts';
import { parseProject, validateProject } from '../../shared/project/parse.ts';
import { projectMessages } from '../../shared/project/project-messages.ts';
import { readJsonFile, writeJsonFile } from '../core/json-file.ts';
import { translate } from '../core/translate.ts';
import { inUserData } from '../core/user-data.ts';
import { registerMedia } from '../media/media-files.ts';
import { projectFile, unwrittenProject, writeProjectFile } from './project-files.ts';

/** The project that the Editor shows; the next start goes on with it. */
let open: Project | null = null;
/** While that is the design of a template: the clip that the Editor goes back to, and the next start goes on with. */
let clipUnderDesign: string | null = null;
let firstRead: Promise<Project> | null = null;
let lastUpdate: Promise<unknown> = Promise.resolve();

type OpenListener = (project: Project, previous: Project | null) => void;
const openListeners = new Set<OpenListener>();

const editorFile = () => inUserData('editor.json');

/** Called with the new open project and the one before it, whenever the open project is saved. */
export const onOpenProjectChanged = (listener: OpenListener) => {
  openListeners.add(listener);
};

/** Everybody who asks while it is first read gets the same project. */
export async function loadOpenProject(): Promise<Project> {
  if (open) return open;
  firstRead ??= lastOpenId()
    .then(readAndOpen)
    .finally(() => {
      firstRead = null;
    });
  return firstRead;
}

/**
 * For an Editor that opens. A template's design is only for the one that still knows what it is the design of, and so
 * names it; any other goes on with the clip.
 */
export const projectForEditor = (designId?: string): Promise<Project> =>
  clipUnderDesign === null || open?.id === designId ? loadOpenProject() : readAndOpen(clipUnderDesign);

/** The projects that the Editor has open, or opens next: a design lies over the clip that it goes back to. */
export const openProjectIds = async (): Promise<readonly unknown[]> => [open?.id, clipUnderDesign, await lastOpenId()];

async function lastOpenId(): Promise<unknown> {
  const editor = await readJsonFile(editorFile());
  return typeof editor === 'object' && editor && 'current' in editor ? editor.current : undefined;
}

async function readAndOpen(id: unknown): Promise<Project> {
  const before = open;
  const stored = typeof id === 'string' ? await readProject(id) : undefined;
  // One that was saved meanwhile is newer than what was read.
  if (open && open !== before) return open;
  open = stored ?? emptyProject(randomUUID(), translate(projectMessages.untitled));
  clipUnderDesign = null;
  registerMedia(open.media);
  return open;
}

/** Stores a project and makes it the open one, perhaps as a design on a clip. An invalid one changes nothing. */
export async function saveOpenProject(value: unknown, clipId: string | null = null): Promise<Project> {
  const project = checkProject(value);
  const previous = open;
  open = project;
  clipUnderDesign = clipId;
  registerMedia(project.media);
  for (const listener of openListeners) {
    try {
      listener(project, previous);
    } catch (error) {
      console.error('[projects] a listener of the open project failed', error);
    }
  }
  await writeProjectFile(project);
  await writeJsonFile(editorFile(), { version: 1, current: clipId ?? project.id });
  return project;
}

export async function openProjectById(id: string): Promise<Project | undefined> {
  const project = await readProject(id);
  return project && saveOpenProject(project);
}

export async function readProject(id: string): Promise<Project | undefined> {
  if (!SafeIdSchema.safeParse(id).success) return undefined;
  const stored = newestOf(id) ? undefined : parseProject(await readJsonFile(projectFile(id)));
  return newestOf(id) ?? stored;
}

export async function writeProject(value: unknown): Promise<void> {
  const project = checkProject(value);
  if (project.id === open?.id) await saveOpenProject(project, clipUnderDesign);
  else await writeProjectFile(project);
}

/** Changes a project, whether it is open or not. Changes wait for each other, so that none undoes another. */
export function updateProject(id: string, change: (project: Project) => Project): Promise<boolean> {
  const update = lastUpdate.then(async () => {
    const project = await readProject(id);
    if (project) await writeProject(change(project));
    return project !== undefined;
  });
  lastUpdate = update.catch(() => {});
  return update;
}

export function noteOnProject(id: string, note: string | null): Promise<boolean> {
  return updateProject(id, (project) => withNote(project, note));
}

function newestOf(id: string): Project | undefined {
  return open?.id === id ? open : unwrittenProject(id);
}

function checkProject(value: unknown): Project {
  const project = validateProject(value);
  SafeIdSchema.parse(project.id);
  return project;
}

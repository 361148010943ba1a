import type { Project } from '../../shared/project/document.ts';
import { storedProject } from '../../shared/project/stored-project.ts';
import { writeJsonFile } from '../core/json-file.ts';
import { inUserData } from '../core/user-data.ts';

const RETRY_MS = 5000;

/** The projects whose newest form is not on disk yet, because it is being written or could not be. */
const unwritten = new Map<string, Project>();
/** Those of them that could not be written. */
const failed = new Set<string>();
let retry: NodeJS.Timeout | undefined;
let tell: (someFailed: boolean) => void = () => {};

export const projectFile = (id: string) => inUserData('projects', `${id}.json`);

/** What will be on disk, if everything goes well. */
export const unwrittenProject = (id: string) => unwritten.get(id);

/** Writes a project. One that cannot be written fails, and is tried again until it, or a newer form of it, is on disk. */
export async function writeProjectFile(project: Project) {
  const { id } = project;
  unwritten.set(id, project);
  try {
    await writeJsonFile(projectFile(id), storedProject(project));
    failed.delete(id);
    if (unwritten.get(id) === project) unwritten.delete(id);
  } catch (error) {
    failed.add(id);
    throw error;
  } finally {
    followFailures();
  }
}

function followFailures() {
  if (failed.size > 0) {
    retry ??= setInterval(writeFailedAgain, RETRY_MS).unref();
    tell(true);
  } else if (retry) {
    clearInterval(retry);
    retry = undefined;
    tell(false);
  }
}

function writeFailedAgain() {
  for (const id of failed) {
    const project = unwritten.get(id);
    if (project) writeProjectFile(project).catch(() => {});
  }
}

export const hasFailedProjects = () => failed.size > 0;

/** Hears of every write that failed, and when there is none left to try again. */
export const onFailedProjects = (listener: typeof tell) => {
  tell = listener;
};

import { open, stat } from 'node:fs/promises';
import { isAbsolute } from 'node:path';
import type { FileRequest } from '../../platform/desktop/file-chooser.ts';
import type { Project } from '../../shared/project/document.ts';
import { mediaKindOf } from '../../shared/project/media-kind.ts';
import { failureReason } from '../../shared/words/failure.ts';
import { prepareCaptions } from '../captions/background-captions.ts';
import type { Handlers } from '../core/handlers.ts';
import { pushEventTo } from '../core/push-event.ts';
import { translate } from '../core/translate.ts';
import { chooseFiles } from '../media/choose-files.ts';
import { kindFilter } from '../media/kind-filter.ts';
import { captionsOnOpenFor } from '../templates/new-clip-template.ts';
import { buildNewProject } from './build-project.ts';
import { chooseFilesMessages } from './choose-files-messages.ts';
import { reportEditorOpened, reportEditorOpenFailed } from './editor-opened.ts';
import { saveOpenProject } from './project-store.ts';

/** Opens a project of these videos in the Editor. */
export async function newProjectFromFiles(
  paths: readonly string[],
  streamerId: string | null = null,
  note: string | null = null,
): Promise<Project | 'unreadable'> {
  const files: string[] = [];
  for (const path of paths) if (await isOrdinaryFile(path)) files.push(path);
  const built = await buildNewProject(files, streamerId, note);
  if (built.video.length === 0) {
    await failIfNotAllowed(files);
    return 'unreadable';
  }
  const captionsOnOpen = await captionsOnOpenFor(streamerId);
  const project = await saveOpenProject({ ...built, fitTimeline: true, captionsOnOpen });
  prepareCaptions(project);
  return project;
}

/** The tools that read media would take other names for options, addresses or devices. */
async function isOrdinaryFile(path: string): Promise<boolean> {
  if (!isAbsolute(path)) return false;
  try {
    return (await stat(path)).isFile();
  } catch (error) {
    return failureReason(error) === 'not-allowed';
  }
}

/** A file that the system keeps from the application is a matter for the user, not a broken file. */
async function failIfNotAllowed(files: readonly string[]) {
  for (const file of files) {
    try {
      await (await open(file)).close();
    } catch (error) {
      if (failureReason(error) === 'not-allowed') throw error;
    }
  }
}

export const newProjectHandlers: Handlers<'newProject'> = {
  newProject: async (given, streamerId, window) => {
    const paths = given ?? (await chooseFiles(window, 'new-clip', videoRequest()));
    const videos = paths.filter((path) => mediaKindOf(path) === 'video');
    if (videos.length === 0) return null;
    pushEventTo(window, 'projectReading');
    try {
      const project = await newProjectFromFiles(videos, streamerId);
      reportEditorOpened(project, false);
      return project;
    } catch (error) {
      reportEditorOpenFailed(error, false);
      throw error;
    }
  },
};

function videoRequest(): FileRequest {
  return { pick: 'files', title: translate(chooseFilesMessages.openVideo), filters: [kindFilter('video')] };
}

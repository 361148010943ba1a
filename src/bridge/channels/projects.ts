import { z } from 'zod';
import type { Project } from '../../shared/project/document.ts';
import { SafeIdSchema } from '../../shared/project/fields.ts';
import { event, request } from '../channel.ts';
import { entriesOf, optional, orNone, Text } from '../checks.ts';
import type { ImportedMedia } from './media.ts';

export const projectRequests = {
  /** An Editor that still holds a template's design says its id; any other gets the clip beneath it. */
  getProject: request<(designId?: string) => Project>('project:get', [orNone(SafeIdSchema)], { beforeSignIn: true }),
  newProject: request<(paths?: string[], streamerId?: string) => Project | 'unreadable' | null>('project:new', [
    optional(entriesOf(Text)),
    orNone(Text),
  ]),
  importMedia: request<(paths?: string[]) => ImportedMedia>('media:import', [optional(entriesOf(Text))]),
  /** The store checks the project itself, so that it also hears of those that cannot be saved. */
  saveProject: request<(project: Project, clipId?: string) => Project>('project:save', [
    z.custom<Project>(),
    // Of a template's design: the clip that the Editor goes back to.
    orNone(SafeIdSchema),
  ]),
};

export const projectEvents = {
  /** To the page that asked for the project, once its files are chosen. */
  projectReading: event()('project:reading', 'onNewProjectReading'),
};

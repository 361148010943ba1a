import type { projectRequests } from '../../bridge/channels/projects.ts';
import { failureReason } from '../../shared/words/failure.ts';
import type { Handlers } from '../core/handlers.ts';
import { trackUsageOnce } from '../reports/track-usage.ts';
import { newProjectHandlers } from './new-project.ts';
import { projectForEditor, saveOpenProject } from './project-store.ts';
import { uploadHandlers } from './upload-media.ts';

export const projectHandlers: Handlers<keyof typeof projectRequests> = {
  ...newProjectHandlers,
  ...uploadHandlers,
  getProject: (designId) => projectForEditor(designId),
  saveProject: async (project, clipId) => {
    try {
      return await saveOpenProject(project, clipId);
    } catch (error) {
      const reason = failureReason(error);
      trackUsageOnce(`project_save_failed ${reason}`, 'project_save_failed', { reason });
      throw error;
    }
  },
};

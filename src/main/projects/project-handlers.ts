import { failureReason } from '../../shared/words/failure.ts';
import type { Handlers } from '../core/handlers.ts';
import { loadOpenProject, saveOpenProject } from './project-store.ts';

/** Reports each key once in a run. */
type TrackUsageOnce = (key: string, name: string, props: { reason: string }) => void;

export const projectHandlers = (trackUsageOnce: TrackUsageOnce): Handlers<'getProject' | 'saveProject'> => ({
  getProject: loadOpenProject,
  saveProject: async (project) => {
    try {
      return await saveOpenProject(project);
    } catch (error) {
      const reason = failureReason(error);
      trackUsageOnce(`project_save_failed ${reason}`, 'project_save_failed', { reason });
      throw error;
    }
  },
});

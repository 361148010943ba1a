import type { clipRequests } from '../../bridge/channels/clips.ts';
import type { Handlers } from '../core/handlers.ts';
import { reportEditorOpened, reportEditorOpenFailed } from '../projects/editor-opened.ts';
import { noteOnProject, readProject } from '../projects/project-store.ts';
import { applyTemplateToClips, dressFirst } from './clip-templates.ts';
import { findClip, loadClips, patchClip, patchClips } from './clips-store.ts';
import { clipMediaItem, inTurn, projectForClip } from './open-clip.ts';

export const clipHandlers: Handlers<keyof typeof clipRequests> = {
  getClips: loadClips,
  openClip: async (id) => {
    try {
      dressFirst(id);
      const opened = await projectForClip(id);
      reportEditorOpened(opened, true);
      return opened;
    } catch (error) {
      reportEditorOpenFailed(error, true);
      throw error;
    }
  },
  importClip: (id) => clipMediaItem(id),
  /** The file stays for a while, so that the clip can come back. */
  removeClip: (id) => patchClip(id, { removedAt: Date.now() }),
  restoreClip: (id) => patchClip(id, { removedAt: null }),
  setClipNote: async (ids, text) => {
    const note = text.trim() || null;
    await patchClips(({ id }) => ids.includes(id), { note });
    // A project that is just being made began without it.
    await inTurn(async () => {
      for (const id of ids) {
        const clip = await findClip(id);
        if (clip?.projectId) await noteOnProject(clip.projectId, clip.note);
      }
    });
  },
  applyTemplateToClips: (ids, templateId) => applyTemplateToClips(ids, templateId),
  clipsWithFacecams: async (ids) => {
    let count = 0;
    for (const id of ids) {
      const clip = await findClip(id);
      const project = clip?.projectId && clip.removedAt === null && (await readProject(clip.projectId));
      if (project && project.facecams.length > 0) count += 1;
    }
    return count;
  },
  projectEdited: (projectId) => patchClips((clip) => clip.projectId === projectId, { edited: true }),
};

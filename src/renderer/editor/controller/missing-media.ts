import type { FoundMedia } from '../../../bridge/channels/media.ts';
import { type EditHistory, inEverySnapshot } from '../../../shared/edits/history.ts';
import { relinkMedia } from '../../../shared/edits/relink-media.ts';
import type { Project } from '../../../shared/project/document.ts';
import type { Media } from '../../../shared/project/media.ts';
import { sameValue } from '../../../shared/project/same-value.ts';
import { mediaFound } from '../../frame/media-address.ts';
import { fontMessages } from '../../text/fonts/font-messages.ts';
import { controllerMessages } from './controller-messages.ts';
import type { EditorStore } from './editor-store.ts';
import { type Notes, words } from './notes.ts';

export interface MissingFacts {
  /** Media whose files are gone. */
  missing: readonly string[];
  /** The dialog of missing files shows, by itself as the project was opened or because of a render. */
  missingShown: 'opened' | 'render' | null;
  /** Grows when files were found again, and every panel is made anew. */
  mediaRevision: number;
}

export const MISSING: MissingFacts = { missing: [], missingShown: null, mediaRevision: 0 };

export interface MissingMedia {
  /** Lets the user find a file that is gone; null when that could not even be asked. */
  findMissing(mediaId: string): Promise<FoundMedia['status'] | null>;
}

const lost = ({ id, kind, duration }: Media) => ({ id, kind, duration });

export function missingMedia({ now, set, subscribe }: EditorStore, { notify, notifyFailed }: Notes) {
  /** Each project asks for its files by itself only once. */
  const asked = new Set<string>();

  async function findMissing(mediaId: string) {
    const { base, missing } = now();
    const media = base?.present.media ?? [];
    const wanted = media.find(({ id }) => id === mediaId);
    if (!wanted) return null;
    const others = media.filter(({ id }) => id !== mediaId && missing.includes(id));
    let answer: FoundMedia;
    try {
      answer = await strovia.findMedia(lost(wanted), others.map(lost));
    } catch (error) {
      notifyFailed(words()(fontMessages.filesNotAdded), error);
      return null;
    }
    if (answer.status === 'found') takeFound(answer.found);
    return answer.status;
  }

  /** The files go into every step, so that no undo brings their old places back. */
  function takeFound(found: Parameters<typeof relinkMedia>[1]) {
    const ids = Object.keys(found);
    const { base, design, mediaRevision } = now();
    const relinked = (history: EditHistory) => inEverySnapshot(history, (project) => relinkMedia(project, found));
    const missing = now().missing.filter((id) => !ids.includes(id));
    mediaFound(ids);
    set({
      base: base && relinked(base),
      design: design && { ...design, kept: relinked(design.kept), other: relinked(design.other) },
      missing,
      ...(missing.length === 0 && { missingShown: null }),
      mediaRevision: mediaRevision + 1,
    });
    notify(words()(controllerMessages.filesFound, { count: ids.length }));
  }

  /**
   * Asks which files are gone whenever the project or its list of files is another, and when the user comes back from
   * other programs, where files are moved. Answers how to end that.
   */
  function followMissing(): () => void {
    let checked: string[] = [];
    let seen: Project | undefined;

    async function check() {
      const files = checked;
      const { mediaRevision } = now();
      const [projectId = '', ...ids] = files;
      const missing = await strovia.missingMedia(ids).catch(() => null);
      if (!missing || checked !== files || now().mediaRevision !== mediaRevision) return;
      const back = now().missing.filter((id) => ids.includes(id) && !missing.includes(id));
      mediaFound(back);
      set({ missing, ...(back.length > 0 && { mediaRevision: mediaRevision + 1 }) });
      if (missing.length === 0) return set({ missingShown: null });
      if (!asked.has(projectId)) set({ missingShown: 'opened' });
      asked.add(projectId);
    }

    const unsubscribe = subscribe(() => {
      const project = now().base?.present;
      if (!project || project === seen) return;
      seen = project;
      const files = [project.id, ...project.media.map(({ id }) => id)];
      if (sameValue(files, checked)) return;
      checked = files;
      void check();
    });
    addEventListener('focus', check);
    return () => {
      checked = [];
      unsubscribe();
      removeEventListener('focus', check);
    };
  }

  return { findMissing, followMissing };
}

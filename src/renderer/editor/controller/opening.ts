import { type EditHistory, startHistory } from '../../../shared/edits/history.ts';
import type { Project } from '../../../shared/project/document.ts';
import { keepSnapshot, keptDesignId, restoreSnapshot } from './editor-session.ts';
import type { EditorStore } from './editor-store.ts';
import type { SampleDesigning } from './templates/on-sample.ts';

export interface OpeningFacts {
  /** The screen has gone, or is about to: what is said here now, nobody sees. */
  hasEnded: boolean;
  /** The clip that was rendered, until the next one takes its place. */
  givingWay: Project | null;
  /** Reads the project once more; null unless that has failed. */
  openAgain: (() => void) | null;
  /** The user was quicker than the clip: it is rendered once it is there. */
  renderWanted: boolean;
}

export const OPENING: OpeningFacts = { hasEnded: false, givingWay: null, openAgain: null, renderWanted: false };

/** What the user comes to the Editor for, if not for the clip. */
export type EditorWish = 'new template';

/** Opens the project that the main process holds, with what an earlier visit left. Answers how to forget that. */
export function openProject(
  { set }: EditorStore,
  { designOnSample }: SampleDesigning,
  userId: string,
  wish?: EditorWish,
): () => void {
  let isWanted = true;

  function show(project: Project) {
    if (!isWanted) return;
    const { history, design } = restoreSnapshot(userId, project) ?? { history: startHistory(project), design: null };
    if (wish === 'new template') {
      return designOnSample({ kept: design?.kept ?? history, template: null, fromSocials: true });
    }
    const { present } = history;
    // A fresh clip asks once to be seen whole, and for captions until they have been made.
    const { fitTimeline, captionsOnOpen } = present;
    const base = fitTimeline ? { ...history, present: { ...present, fitTimeline: false } } : history;
    set({ base, design, saved: present });
    if (fitTimeline) set({ fitWanted: true });
    if (captionsOnOpen && !design) set({ captionsWanted: { isAutomatic: true } });
  }

  const read = () => {
    set({ openAgain: null });
    strovia.getProject(keptDesignId(userId)).then(show, () => set({ openAgain: read }));
  };

  read();
  return () => {
    isWanted = false;
  };
}

/** How many steps a clip had when the captions came that it got by itself, for as long as the application runs. */
const automaticSteps = new Map<string, number>();

/** The next step of this clip is not the user's. */
export function expectAutomaticStep({ past, present }: EditHistory) {
  automaticSteps.set(present.id, past.length + 1);
}

/** Keeps every step for the next visit, and tells once that the user has edited the clip. */
export function followSteps({ now, subscribe }: EditorStore, userId: string): () => void {
  let last = now();
  let reported: string | undefined;
  return subscribe(() => {
    const { base, design } = now();
    if (!base || (base === last.base && design === last.design)) return;
    last = now();
    keepSnapshot(userId, { history: base, design });
    const { id } = base.present;
    if (design || base.past.length <= (automaticSteps.get(id) ?? 0) || reported === id) return;
    reported = id;
    strovia.projectEdited(id).catch(() => {});
  });
}

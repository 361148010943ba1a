import { packAfterEdit } from '../../../../shared/edits/arrange.ts';
import { keepCaptionsApart } from '../../../../shared/edits/captions-apart.ts';
import { type EditHistory, redo, undo, withEdit } from '../../../../shared/edits/history.ts';
import { scaleVideo } from '../../../../shared/edits/scale-video.ts';
import type { Project } from '../../../../shared/project/document.ts';
import { projectLength } from '../../../../shared/project/queries.ts';
import { keptProject } from '../../../../shared/project/same-value.ts';
import { camsAsBefore } from '../../../../shared/templates/cams-back.ts';
import { matchTemplateLook } from '../../../../shared/templates/follow-facecams.ts';
import { unlensHistory } from '../../../../shared/versions/version-lens.ts';
import { newId } from '../../../frame/new-id.ts';
import { constrainGraphics } from '../../geometry/constraints.ts';
import { controllerMessages } from '../controller-messages.ts';
import type { EditorStore } from '../editor-store.ts';
import { graphicsUnlocked } from '../graphics-lock.ts';
import { type Notes, words } from '../notes.ts';
import { tellTakenUp } from '../tell-of-facecams.ts';
import type { PointerWatch } from './pointer-watch.ts';
import { type StepKind, stepKind } from './step-kind.ts';

export interface EditingFacts {
  /** The clip's own history, the only one that is saved and rendered; null until the project is read. */
  base: EditHistory | null;
  /** What a gesture or a moving slider shows; it becomes an edit when the pointer lets go. */
  dragging: Project | null;
}

export const EDITING: EditingFacts = { base: null, dragging: null };

type Change = (project: Project) => Project;

/** The doors through which every change of the project passes. */
export interface Editing {
  /** Makes one undo step of a change; answers whether it changed anything. */
  edit(change: Change, evenIfSame?: 'even if same'): boolean;
  /** Shows what a gesture would make of the project, as often as it likes; null clears it. */
  setDragging(project: Project | null): void;
  /** Makes one undo step of what a gesture ended with. */
  commitGesture(project: Project): void;
  /** Changes what the last step left, so that both are undone together. */
  amend(change: Change): void;
  /** Takes the last step back for good. */
  dropStep(): void;
  /** For continuous controls: a change that is not `final` only shows, the final one is one undo step. */
  adjust(change: Change, final: boolean): void;
  /** Changes the history as it is shown. */
  setHistory(update: (history: EditHistory) => EditHistory): void;
  /** Closes gaps of the main track while the magnet is on, parts captions that met, and keeps to the template's look. */
  tidy(project: Project): Project;
  undo(): void;
  redo(): void;
}

export function editing(store: EditorStore, pointer: PointerWatch, { notify }: Notes): Editing {
  const { now, set } = store;

  function tidy(project: Project): Project {
    const { magnet, history, templates } = now();
    const before = history?.present ?? project;
    const packed = magnet ? packAfterEdit(before, project) : project;
    const apart = keepCaptionsApart(before, packed, newId);
    return camsAsBefore(before, apart, matchTemplateLook(apart, templates, newId));
  }

  const constrain = (next: Project, before: Project) =>
    constrainGraphics(framedAround(next, before), before, graphicsUnlocked() ? 'touching-video' : 'video');

  /** A template frames the video anew for what its cams leave of the frame, and so does its design. */
  const framedAround = (next: Project, before: Project) =>
    now().design && next.facecams !== before.facecams ? scaleVideo(next, next.settings.videoScale) : next;

  /** What is done in an account's look can bring the clip its first facecam, or take the last: its own look follows. */
  const inOwnLook = ({ present, ...steps }: EditHistory): EditHistory => ({
    ...steps,
    present: matchTemplateLook(present, now().templates, newId),
  });

  function setHistory(update: (history: EditHistory) => EditHistory) {
    const { base, viewing, history, time } = now();
    if (!base || !history) return;
    const next = update(history);
    if (next === history) return;
    const length = projectLength(next.present);
    // Left behind the end, the playhead shows nothing, and what is added there makes the video longer.
    const isLeftBehind = time > length && length < projectLength(history.present);
    set({
      base: viewing ? inOwnLook(unlensHistory(base, history, next, viewing, newId)) : next,
      time: isLeftBehind ? length : time,
    });
  }

  function edit(change: Change, evenIfSame?: 'even if same'): boolean {
    const before = now().base;
    if (pointer.undone()) return false;
    setHistory((history) => {
      const next = tidy(constrain(change(history.present), history.present));
      return withEdit(history, evenIfSame ? next : keptProject(history.present, next));
    });
    return now().base !== before;
  }

  function setDragging(project: Project | null) {
    if (project && pointer.undone()) return;
    const present = now().history?.present;
    set({ dragging: project && present ? constrain(project, present) : project });
  }

  /** Takes a step back or forward; answers what the step did. */
  function step(move: typeof undo | typeof redo): StepKind | null {
    const before = now().history;
    if (!before || move(before) === before) return null;
    pointer.endGesture();
    set({ dragging: null });
    setHistory(move);
    const after = now().history ?? before;
    return move === undo ? stepKind(before.present, after.present) : stepKind(after.present, before.present);
  }

  return {
    edit,
    setDragging,
    commitGesture: (project) => {
      const before = now().history?.present;
      if (edit(() => project)) tellTakenUp(before, now().history?.present);
    },
    amend: (change) =>
      setHistory((history) => ({ ...history, present: constrain(change(history.present), history.present) })),
    dropStep: () => setHistory((history) => ({ ...undo(history), future: history.future })),
    adjust: (change, final) => {
      const present = now().history?.present;
      if (!final && present) return setDragging(change(present));
      setDragging(null);
      edit(change);
    },
    setHistory,
    tidy,
    undo: () => {
      const action = step(undo);
      if (action) notify(words()(controllerMessages.undone, { action }));
    },
    redo: () => {
      const action = step(redo);
      if (action) notify(words()(controllerMessages.redone, { action }));
    },
  };
}

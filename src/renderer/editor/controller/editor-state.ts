import type { BrandGroup } from '../../../shared/accounts/accounts-document.ts';
import type { LaneItem, Project } from '../../../shared/project/document.ts';
import type { Template } from '../../../shared/templates/template.ts';
import { type AccountLook, accountLooks } from '../../../shared/versions/account-looks.ts';
import type { FailureReason } from '../../../shared/words/failure.ts';
import type { ToastNote } from '../../widgets/toast.tsx';
import type { CopyState } from '../copies/preview-copies.ts';
import type { EditHistory } from './history.ts';
import { lensHistory } from './version-lens.ts';

/** What the Editor's panels share. None of them keeps a copy. */
export interface EditorFacts {
  /** The clip's own history, the only one that is saved and rendered; null until the project is read. */
  base: EditHistory | null;
  /** What a gesture or a moving slider shows; it becomes an edit when the pointer lets go. */
  dragging: Project | null;
  /** The template whose look the clip is shown in; null for its own. */
  viewingId: string | null;
  /** Items of any lane, or the place of a transition. The inspector shows the last. */
  selection: readonly string[];

  /** The playhead, in seconds. */
  time: number;
  playing: boolean;
  /** The speed forwards. */
  rate: number;
  /** The speed backwards; 0 while it does not play backwards. */
  reverse: number;

  /** Pixels of the timeline per second. */
  zoom: number;
  /** In pixels; whoever sets it keeps it within its limits. */
  timelineHeight: number;
  /** The timeline is to show the whole project as soon as it can, and then takes this back. */
  fitWanted: boolean;
  /** Drags on the timeline stick to edges and to the playhead. */
  snapOn: boolean;
  /** The main track closes its gaps by itself. */
  magnet: boolean;
  /** Corners resize pictures and shapes in proportion. */
  linked: boolean;

  /** Why the newest save failed; null when it did not. */
  saveFailure: FailureReason | null;
  /** Media whose files are gone. */
  missing: readonly string[];
  /** The dialog of missing files shows, by itself as the project was opened or because of a render. */
  missingShown: 'opened' | 'render' | null;
  /** The dialog that asks where the render goes shows. */
  choosingRender: boolean;
  /** Grows when files were found again, and every panel is made anew. */
  mediaRevision: number;
  /** What becomes of files that the preview can't play as they are, by their ids. */
  previewCopies: Readonly<Record<string, CopyState>>;
  /** Items that were copied or cut, for pasting them. */
  copied: readonly LaneItem[];
  /** A file is dragged over the window, or out of the media panel. */
  mediaDragging: boolean;
  inspectorTab: 'properties' | 'captions';
  /** The list of captions is to put the keyboard on this one; each wish is a record of its own. */
  captionFocus: { readonly id: string; readonly selectAll: boolean } | null;
  /** A caption that was just added, and is still typed for the first time. */
  newCaptionId: string | null;
  /** The inspector is to put the keyboard on the clip's speed. */
  focusSpeed: boolean;
  /** The fonts dialog is open: for whom, and with what typed into its search. */
  choosingFont: { readonly query: string; readonly apply: (family: string) => void } | null;
  /** Grows with every wish to see the tab of transitions. */
  transitionsRequest: number;
  toast: ToastNote | null;
  /** The screen has gone, or is about to: what is said here now, nobody sees. */
  hasEnded: boolean;

  groups: readonly BrandGroup[];
  templates: readonly Template[];
}

export interface EditorState extends EditorFacts {
  /** The looks that the user's account groups give the clip. */
  looks: readonly AccountLook[];
  viewing: Template | null;
  /** `base`, with its present in the look that is viewed: what panels show and change. */
  history: EditHistory | null;
  /** The project on screen: `dragging`, else the present. */
  project: Project | null;
}

export const FIRST_FACTS: EditorFacts = {
  base: null,
  dragging: null,
  viewingId: null,
  selection: [],
  time: 0,
  playing: false,
  rate: 1,
  reverse: 0,
  zoom: 26,
  timelineHeight: 255,
  fitWanted: false,
  snapOn: true,
  magnet: true,
  linked: true,
  saveFailure: null,
  missing: [],
  missingShown: null,
  choosingRender: false,
  mediaRevision: 0,
  previewCopies: {},
  copied: [],
  mediaDragging: false,
  inspectorTab: 'properties',
  captionFocus: null,
  newCaptionId: null,
  choosingFont: null,
  focusSpeed: false,
  transitionsRequest: 0,
  toast: null,
  hasEnded: false,
  groups: [],
  templates: [],
};

/** Works out what follows from the facts; what their changes leave alone stays the same object. */
export function stateOf(facts: EditorFacts, before?: EditorState): EditorState {
  const { base, groups, templates, viewingId, dragging } = facts;
  const sameLooks = before && before.base === base && before.groups === groups && before.templates === templates;
  const looks = sameLooks ? before.looks : base ? accountLooks(base.present, groups, templates) : [];
  const viewing = looks.find(({ template }) => template.id === viewingId)?.template ?? null;
  const sameHistory = before && before.base === base && before.viewing === viewing;
  const history = sameHistory ? before.history : base && viewing ? lensHistory(base, viewing) : base;
  return { ...facts, looks, viewing, history, project: dragging ?? history?.present ?? null };
}

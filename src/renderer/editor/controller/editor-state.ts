import type { EditHistory } from '../../../shared/edits/history.ts';
import type { Project } from '../../../shared/project/document.ts';
import type { Template } from '../../../shared/templates/template.ts';
import { type AccountLook, accountLooks } from '../../../shared/versions/account-looks.ts';
import { lensHistory } from '../../../shared/versions/version-lens.ts';
import { CAPTIONS, type CaptionFacts } from './caption-focus.ts';
import { CAPTION_TASK, type CaptionTaskFacts } from './caption-task.ts';
import { COPIES, type CopyFacts } from './copies/preview-copies.ts';
import { EDITING, type EditingFacts } from './editing/editing.ts';
import { FACECAMS, type FacecamFacts } from './facecam-task.ts';
import { LOOKS, type LooksFacts } from './known-looks.ts';
import { MISSING, type MissingFacts } from './missing-media.ts';
import { NOTES, type NoteFacts } from './notes.ts';
import { OPENING, type OpeningFacts } from './opening.ts';
import { PANELS, type PanelFacts } from './panel-wishes.ts';
import { PLAYBACK, type PlaybackFacts } from './playback.ts';
import { SAVING, type SavingFacts } from './saving.ts';
import { SELECTING, type SelectingFacts } from './selecting.ts';
import { SWITCHES, type SwitchFacts } from './switches.ts';
import { APPLYING, type ApplyingFacts } from './templates/applying.ts';
import { DESIGN, type DesignFacts } from './templates/design.ts';
import { TIMELINE, type TimelineFacts } from './timeline-view.ts';

/** What the Editor's panels share; none of them keeps a copy. Each fact is told in the module that looks after it. */
export interface EditorFacts
  extends EditingFacts,
    LooksFacts,
    SelectingFacts,
    PlaybackFacts,
    TimelineFacts,
    SwitchFacts,
    SavingFacts,
    ApplyingFacts,
    DesignFacts,
    MissingFacts,
    CopyFacts,
    CaptionFacts,
    CaptionTaskFacts,
    FacecamFacts,
    PanelFacts,
    NoteFacts,
    OpeningFacts {}

export const FIRST_FACTS: EditorFacts = {
  ...EDITING,
  ...LOOKS,
  ...SELECTING,
  ...PLAYBACK,
  ...TIMELINE,
  ...SWITCHES,
  ...SAVING,
  ...APPLYING,
  ...DESIGN,
  ...MISSING,
  ...COPIES,
  ...CAPTIONS,
  ...CAPTION_TASK,
  ...FACECAMS,
  ...PANELS,
  ...NOTES,
  ...OPENING,
};

export interface EditorState extends EditorFacts {
  /** The looks that the user's account groups give the clip. */
  looks: readonly AccountLook[];
  viewing: Template | null;
  /** `base`, with its present in the look that is viewed: what panels show and change. */
  history: EditHistory | null;
  /** The project on screen: `dragging`, else the present. */
  project: Project | null;
}

/** Works out what follows from the facts; what their changes leave alone stays the same object. */
export function stateOf(facts: EditorFacts, before?: EditorState): EditorState {
  const { base, design, groups, templates, viewingId, dragging } = facts;
  // The design of a template goes to no account.
  const clip = design ? null : base;
  const sameLooks = before && before.base === base && before.groups === groups && before.templates === templates;
  const looks = sameLooks ? before.looks : clip ? accountLooks(clip.present, groups, templates) : [];
  const viewing = looks.find(({ template }) => template.id === viewingId)?.template ?? null;
  const sameHistory = before && before.base === base && before.viewing === viewing;
  const history = sameHistory ? before.history : base && viewing ? lensHistory(base, viewing) : base;
  return { ...facts, looks, viewing, history, project: dragging ?? history?.present ?? null };
}

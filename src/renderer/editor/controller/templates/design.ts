import type { Project } from '../../../../shared/project/document.ts';
import type { FacecamBlock } from '../../../../shared/project/facecam.ts';
import { NO_BADGE, type TemplateBadge } from '../../../../shared/templates/badge.ts';
import type { Template } from '../../../../shared/templates/template.ts';
import type { DesignProjects } from '../../../../shared/versions/design-projects.ts';
import type { FailureReason } from '../../../../shared/words/failure.ts';
import type { EditHistory } from '../editing/history.ts';

/** A template that is being designed. The Editor's own history is that of the look on show. */
export interface TemplateDesign {
  /** The clip that the Editor goes back to. */
  readonly kept: EditHistory;
  /** The look that is not on show, with steps of its own. */
  readonly other: EditHistory;
  /** The look for clips with a facecam is on show. */
  readonly withCam: boolean;
  /** Null for a new one. */
  readonly template: Template | null;
  /** It was stored under this id by a save that then failed, and is not to be stored once more. */
  readonly storedId: string | null;
  /** As typed. */
  readonly name: string;
  readonly badge: TemplateBadge;
  /** A dialog of the Socials screen waits for it. */
  readonly fromSocials: boolean;
}

export const startDesign = (
  fields: Pick<TemplateDesign, 'kept' | 'other' | 'withCam'> & Partial<TemplateDesign>,
): TemplateDesign => ({ template: null, storedId: null, name: '', badge: NO_BADGE, fromSocials: false, ...fields });

/** A new template that waits for a video to be designed on. */
export interface AwaitedSample extends Pick<TemplateDesign, 'kept' | 'fromSocials'> {
  /** Why there is none; null when nobody knows. */
  readonly failure?: FailureReason | null;
}

export interface DesignFacts {
  design: TemplateDesign | null;
  /** Meanwhile no project is open. */
  awaitedSample: AwaitedSample | null;
}

export const DESIGN: DesignFacts = { design: null, awaitedSample: null };

/** What was on show has gone, and whatever was done with it. */
export const NEWLY_SHOWN = { viewingId: null, dragging: null, selection: [] } as const;

export function looksOf(shown: Project, { other, withCam }: TemplateDesign): DesignProjects {
  return withCam ? { plain: other.present, cam: shown } : { plain: shown, cam: other.present };
}

/** The block that says how the template lays cams out. */
export const firstCams = (project: Project): FacecamBlock | undefined =>
  project.facecams.find(({ cams }) => cams.length > 0);

import { withEdit } from '../../../../shared/edits/history.ts';
import { applyTemplate as dress } from '../../../../shared/templates/apply-template.ts';
import { facecamChoice, type Template } from '../../../../shared/templates/template.ts';
import { makesCaptions } from '../../../../shared/templates/template-for-clip.ts';
import { newId } from '../../../frame/new-id.ts';
import type { EditorStore } from '../editor-store.ts';
import type { Saving } from '../saving.ts';
import type { Designing } from './designing.ts';

export interface ApplyingFacts {
  /** This template would take the clip's facecams away, and the user is asked first. */
  removingFacecams: Template | null;
}

export const APPLYING: ApplyingFacts = { removingFacecams: null };

export interface Applying {
  /** Whether a template would take facecams away from the clip. */
  removesFacecams(template: Template): boolean;
  /** Puts a template on the clip, and first asks where that takes a facecam away; or copies it into the design. */
  applyTemplate(template: Template, removes?: 'facecams too'): Promise<void>;
}

export function applying({ now, set }: EditorStore, { saveFirst }: Saving, { copyLook }: Designing): Applying {
  const removesFacecams = (template: Template) =>
    facecamChoice(template) === 'without' && !now().design && (now().base?.present.facecams.length ?? 0) > 0;

  return {
    removesFacecams,
    applyTemplate: async (template, removes) => {
      if (now().design) return copyLook(template);
      const clip = now().base?.present;
      if (!clip) return;
      const isAsked = !removes && removesFacecams(template);
      set({ removingFacecams: isAsked ? template : null });
      if (isAsked) return;

      const dressed = dress(clip, template, newId);
      if (!(await saveFirst(dressed))) return;
      const { base } = now();
      if (base?.present.id !== clip.id) return;
      // What the user has changed meanwhile stays.
      const latest = base.present === clip ? dressed : dress(base.present, template, newId);
      set({ base: withEdit(base, latest), viewingId: null, dragging: null });
      if (makesCaptions(latest)) set({ captionsWanted: {} });
    },
  };
}

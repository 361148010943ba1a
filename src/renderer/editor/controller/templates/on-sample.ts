import { looksToDesign } from '../../../../shared/versions/design-projects.ts';
import { failureReason } from '../../../../shared/words/failure.ts';
import { newId } from '../../../frame/new-id.ts';
import { finishNewTemplate } from '../../../templates/finish-new-template.ts';
import { type EditHistory, startHistory } from '../editing/history.ts';
import type { EditorStore } from '../editor-store.ts';
import { type AwaitedSample, NEWLY_SHOWN, startDesign } from './design.ts';

export interface SampleDesigning {
  /** Designs a new template on a video of ours, for a clip without one or for a dialog of the Socials screen. */
  designOnSample(kept: EditHistory, fromSocials: boolean): Promise<void>;
  /** Goes back to the clip, or to the dialog, without a template. */
  giveUpSample(): void;
}

export function sampleDesigning({ now, set }: EditorStore): SampleDesigning {
  return {
    designOnSample: async (kept, fromSocials) => {
      const awaited: AwaitedSample = { kept, fromSocials };
      set({ ...NEWLY_SHOWN, base: null, design: null, awaitedSample: awaited, playing: false, time: 0 });
      const isWanted = () => now().awaitedSample === awaited && !now().hasEnded;
      const fail = (failure: AwaitedSample['failure']) => set({ awaitedSample: { ...awaited, failure } });
      try {
        const sample = await strovia.templateSample();
        if (!isWanted()) return;
        if (!sample) return fail(null);
        const { plain, cam } = looksToDesign(sample, null, newId);
        await strovia.saveProject(plain, kept.present.id);
        if (!isWanted()) return;
        set({
          awaitedSample: null,
          base: startHistory(plain),
          fitWanted: true,
          design: startDesign({ kept, other: startHistory(cam), withCam: false, fromSocials }),
        });
      } catch (error) {
        if (isWanted()) fail(failureReason(error));
      }
    },
    giveUpSample: () => {
      const { awaitedSample } = now();
      if (!awaitedSample) return;
      if (awaitedSample.fromSocials) finishNewTemplate(null);
      else set({ awaitedSample: null, base: awaitedSample.kept });
    },
  };
}

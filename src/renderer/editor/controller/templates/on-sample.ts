import { startHistory } from '../../../../shared/edits/history.ts';
import type { Project } from '../../../../shared/project/document.ts';
import { facecamChoice } from '../../../../shared/templates/template.ts';
import { failureReason } from '../../../../shared/words/failure.ts';
import { finishNewTemplate } from '../../../templates/ask-for-template.ts';
import type { EditorStore } from '../editor-store.ts';
import { type AwaitedSample, designOn, NEWLY_SHOWN, startDesign } from './design.ts';

export interface SampleDesigning {
  /** Designs a template on a video of ours, where the clip has none or a dialog of the Socials screen asks for it. */
  designOnSample(wish: Omit<AwaitedSample, 'failure'>): Promise<void>;
  /** Goes back to the clip, or to the dialog, without a template. */
  giveUpSample(): void;
}

export function sampleDesigning({ now, set }: EditorStore): SampleDesigning {
  return {
    designOnSample: async ({ kept, template, fromSocials }) => {
      const awaited: AwaitedSample = { kept, template, fromSocials };
      set({ ...NEWLY_SHOWN, base: null, design: null, awaitedSample: awaited, playing: false, time: 0 });
      const isWanted = () => now().awaitedSample === awaited && !now().hasEnded;
      const fail = (failure: AwaitedSample['failure']) => set({ awaitedSample: { ...awaited, failure } });
      try {
        const sample = await strovia.templateSample();
        if (!isWanted()) return;
        if (!sample) return fail(null);
        const { plain, cam } = designOn(sample, template);
        const withCam = template !== null && facecamChoice(template) === 'with';
        const [shown, other] = withCam ? [cam, plain] : [plain, cam];
        await strovia.saveProject(shown, kept.present.id);
        if (!isWanted()) return;
        set({
          awaitedSample: null,
          base: startHistory(shown),
          time: firstWords(shown),
          fitWanted: true,
          designTab: 'project',
          design: startDesign({ kept, other: startHistory(other), withCam, template, fromSocials, ofAccount: false }),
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

/** A moment at which the look of captions can be seen. */
function firstWords({ captions: [first] }: Project): number {
  return first ? first.start + first.duration / 2 : 0;
}

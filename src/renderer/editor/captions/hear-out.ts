import type { CaptionsAnswer, NoCaptions } from '../../../shared/captions/captions-answer.ts';
import type { Project } from '../../../shared/project/document.ts';
import { videoEnd } from '../../../shared/project/queries.ts';
import type { Hearing } from '../controller/caption-task.ts';
import type { Editor } from '../controller/editor.ts';

/** So much sound is not heard in vain. */
const SPARED_SECONDS = 120;

const NOTHING_TO_HEAR: NoCaptions = { ok: false, reason: 'no-audio' };

interface HeardOut {
  readonly hearing: Hearing;
  readonly answer: CaptionsAnswer;
}

/**
 * Waits for what a clip says, and shows how far that is. Once a cut leaves little of a long recording, only that is heard:
 * its captions and its render would wait for all the rest.
 */
export async function hearOut(
  editor: Editor,
  hearing: Hearing,
  soundOf: (clip: Project) => Project | null,
): Promise<HeardOut> {
  const { now, set, subscribe } = editor;
  set({ hearing });
  const leave = hearing.follow((captionsProgress) => set({ captionsProgress }));
  let unsubscribe = () => {};
  const isLess = new Promise<Project | NoCaptions>((resolve) => {
    let { video } = hearing.clip;
    unsubscribe = subscribe(() => {
      const { base, hasEnded, hearing: latest, captionsProgress } = now();
      if (hasEnded || latest !== hearing) return leave();
      if (!base || base.present.id !== hearing.clip.id || base.present.video === video) return;
      video = base.present.video;
      const sound = soundOf(base.present);
      const left = videoEnd(hearing.clip) * (1 - (captionsProgress?.percent ?? 0) / 100);
      // Whoever takes all videos away may be about to put in another one; what only joins them has nothing left to join.
      if (!sound && !hearing.joins) return;
      if (left - (sound ? videoEnd(sound) : 0) > SPARED_SECONDS) resolve(sound ?? NOTHING_TO_HEAR);
    });
  });
  const answer = await Promise.race([hearing.answer, isLess]);
  unsubscribe();
  leave();
  if ('ok' in answer) return { hearing, answer };
  // What was written or chosen since the captions were asked for still counts as that.
  const { captions, captionsLanguage } = hearing.clip;
  return hearOut(editor, hearing.again({ ...answer, captions, captionsLanguage }), soundOf);
}

import type { CaptionProgress } from '../../../shared/captions/caption-progress.ts';
import { isFromVideo, type NoCaptions } from '../../../shared/captions/captions-answer.ts';
import { soundWithoutCaptions } from '../../../shared/edits/sound-to-hear.ts';
import type { Project } from '../../../shared/project/document.ts';
import { failureReason } from '../../../shared/words/failure.ts';
import { newId } from '../../frame/new-id.ts';
import type { Hearing } from '../controller/caption-task.ts';

type HowToHear = Pick<Hearing, 'captionsLanguage' | 'joins'> & { readonly fromVideo: boolean };

/** Has a clip heard. Whoever follows that waits for it; once nobody does, others go first. */
export function hearClip(clip: Project, how: HowToHear): Hearing {
  const { captionsLanguage, joins, fromVideo } = how;
  const id = newId();
  const followers = new Set<(progress: CaptionProgress) => void>();
  let last: CaptionProgress | undefined;
  const endProgress = strovia.onCaptionProgress(({ id: of, ...progress }) => {
    if (of !== id) return;
    last = progress;
    for (const follow of followers) follow(progress);
  });
  const answer = strovia
    .autoCaptions({ ...clip, captionsLanguage }, { fromVideo, id })
    .catch((error): NoCaptions => ({ ok: false, reason: 'failed', failure: failureReason(error) }))
    .finally(endProgress);
  return {
    clip,
    captionsLanguage,
    joins,
    answer,
    again: (now) => hearClip(now, how),
    follow: (onProgress) => {
      const follow = (progress: CaptionProgress) => onProgress(progress);
      followers.add(follow);
      if (last) follow(last);
      return () => {
        if (followers.delete(follow) && followers.size === 0) void strovia.leaveCaptions(id);
      };
    },
  };
}

/** Has heard what came to play in a clip with captions; null where they lack nothing. */
export function hearRest(clip: Project): Hearing | null {
  const sound = soundWithoutCaptions(clip);
  const { captionsLanguage, captionsModel } = clip;
  return sound && hearClip(sound, { captionsLanguage, joins: true, fromVideo: isFromVideo(captionsModel) });
}

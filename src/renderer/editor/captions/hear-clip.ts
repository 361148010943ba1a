import type { CaptionProgress } from '../../../shared/captions/caption-progress.ts';
import type { NoCaptions } from '../../../shared/captions/captions-answer.ts';
import type { Project } from '../../../shared/project/document.ts';
import { failureReason } from '../../../shared/words/failure.ts';
import { newId } from '../../frame/new-id.ts';
import type { Hearing } from '../controller/caption-task.ts';

/** Has a clip heard. Whoever follows that waits for it; once nobody does, others go first. */
export function hearClip(clip: Project, captionsLanguage: Project['captionsLanguage'], fromVideo: boolean): Hearing {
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
    answer,
    again: (now) => hearClip(now, captionsLanguage, fromVideo),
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

import type { HeardCaptions } from '../../../shared/captions/captions-answer.ts';
import { captionsFromWords } from '../../../shared/edits/caption-track.ts';
import { wordsSinceHeard } from '../../../shared/edits/heard-meanwhile.ts';
import type { Project } from '../../../shared/project/document.ts';
import { newId } from '../../frame/new-id.ts';
import type { Hearing } from '../controller/caption-task.ts';
import { graphicsUnlocked } from '../controller/graphics-lock.ts';
import { constrainGraphics } from '../geometry/constraints.ts';

/** Captions of what was heard, as far as the clip plays it. Those that it has stay where these would say less. */
export function withCaptions(
  clip: Project,
  { clip: before, captionsLanguage }: Hearing,
  heard: HeardCaptions,
): Project {
  const since = wordsSinceHeard(heard.words, before, clip);
  if (since === 'written' || since.words.length === 0) return clip;
  if (since.hasNewSound && clip.captions.length > 0) return clip;
  const captioned = captionsFromWords(
    { ...clip, captionsLanguage },
    since.words,
    heard.model,
    newId,
    heard.language,
    since.cutAway,
  );
  return constrainGraphics(captioned, clip, graphicsUnlocked() ? 'touching-video' : 'video');
}

import type { HeardCaptions } from '../../../shared/captions/captions-answer.ts';
import { captionsFromWords } from '../../../shared/edits/caption-track.ts';
import { type WordsSinceHeard, wordsSinceHeard } from '../../../shared/edits/heard-meanwhile.ts';
import type { Project } from '../../../shared/project/document.ts';
import { newId } from '../../frame/new-id.ts';
import type { Hearing } from '../controller/caption-task.ts';
import { graphicsUnlocked } from '../controller/graphics-lock.ts';
import { constrainGraphics } from '../geometry/constraints.ts';

/** The clip with captions of what was heard, each where it is said now. */
export const captioned = (
  clip: Project,
  { captionsLanguage }: Hearing,
  { model, language }: HeardCaptions,
  { words, cutAway }: WordsSinceHeard,
): Project => captionsFromWords({ ...clip, captionsLanguage }, words, model, newId, language, cutAway);

/** Captions of what was heard, as far as the clip plays it. Those that it has stay where these would say less. */
export function withCaptions(clip: Project, hearing: Hearing, heard: HeardCaptions): Project {
  const since = wordsSinceHeard(heard.words, hearing.clip, clip);
  if (since === 'written' || since.words.length === 0) return clip;
  if (since.hasNewSound && clip.captions.length > 0) return clip;
  const next = captioned(clip, hearing, heard, since);
  return constrainGraphics(next, clip, graphicsUnlocked() ? 'touching-video' : 'video');
}

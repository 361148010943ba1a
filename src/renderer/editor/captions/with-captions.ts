import type { HeardCaptions } from '../../../shared/captions/captions-answer.ts';
import { captionsFromWords } from '../../../shared/edits/caption-track.ts';
import { type WordsSinceHeard, withHeardNoted, wordsSinceHeard } from '../../../shared/edits/heard-meanwhile.ts';
import { joinHeard } from '../../../shared/edits/join-heard.ts';
import { isCaptionedByEar } from '../../../shared/edits/sound-to-hear.ts';
import type { Project } from '../../../shared/project/document.ts';
import { newId } from '../../frame/new-id.ts';
import type { Hearing } from '../controller/caption-task.ts';
import { graphicsUnlocked } from '../controller/graphics-lock.ts';
import { constrainGraphics } from '../geometry/constraints.ts';

/** The clip with captions of what was heard, each where it is said now. */
export function captioned(
  clip: Project,
  { captionsLanguage }: Hearing,
  { model, language }: HeardCaptions,
  since: WordsSinceHeard,
): Project {
  const { words, cutAway } = since;
  return withHeardNoted(
    captionsFromWords({ ...clip, captionsLanguage }, words, model, newId, language, cutAway),
    since,
  );
}

/** Captions of what was heard, as far as the clip plays it. Those that it has stay where these would say less. */
export function withCaptions(clip: Project, hearing: Hearing, heard: HeardCaptions): Project {
  if (hearing.joins) return withRest(clip, hearing, heard);
  const since = wordsSinceHeard(heard.words, hearing.clip, clip);
  if (since === 'written') return clip;
  if (since.hasNewSound && clip.captions.length > 0) return clip;
  if (since.words.length === 0) return clip.captions.length > 0 ? clip : withHeardNoted(clip, since);
  return constrained(captioned(clip, hearing, heard, since), clip);
}

/** The same for what came to play since: its captions join those that are there. */
function withRest(clip: Project, hearing: Hearing, heard: HeardCaptions): Project {
  const { id, captionsLanguage } = hearing.clip;
  if (clip.id !== id || clip.captionsLanguage !== captionsLanguage || !isCaptionedByEar(clip)) return clip;
  return constrained(joinHeard(clip, heard.words, hearing.clip, newId), clip);
}

const constrained = (next: Project, clip: Project) =>
  constrainGraphics(next, clip, graphicsUnlocked() ? 'touching-video' : 'video');

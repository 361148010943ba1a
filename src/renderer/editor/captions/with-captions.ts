import type { HeardCaptions } from '../../../shared/captions/captions-answer.ts';
import { captionsFromWords, groupsAlike } from '../../../shared/edits/caption-track.ts';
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
export const withCaptions = (clip: Project, hearing: Hearing, heard: HeardCaptions): Project =>
  constrained(withHeard(clip, hearing, heard), clip);

/** All that captions are made of, but for the settings. */
const CAPTION_PARTS = [
  'media',
  'video',
  'captions',
  'heldCaptions',
  'captionWords',
  'captionsModel',
  'captionsLanguage',
  'captionsSpokenLanguage',
  'offcuts',
] as const;

/**
 * The same for the steps of a clip, one after the other. Those between which only looks changed share their captions: to
 * group and measure hours of them for every step, the Editor would stand still.
 */
export function withCaptionsInSteps(hearing: Hearing, heard: HeardCaptions): (step: Project) => Project {
  let last: { readonly step: Project; readonly next: Project } | undefined;
  return (step) => {
    const known = last;
    const isAlike =
      known &&
      groupsAlike(known.step.settings, step.settings) &&
      CAPTION_PARTS.every((part) => known.step[part] === step[part]);
    const next = isAlike
      ? { ...step, ...Object.fromEntries(CAPTION_PARTS.map((part) => [part, known.next[part]])) }
      : withHeard(step, hearing, heard);
    last = { step, next };
    return constrained(next, step);
  };
}

function withHeard(clip: Project, hearing: Hearing, heard: HeardCaptions): Project {
  if (hearing.joins) return withRest(clip, hearing, heard);
  const since = wordsSinceHeard(heard.words, hearing.clip, clip);
  if (since === 'written') return clip;
  if (since.hasNewSound && clip.captions.length > 0) return clip;
  if (since.words.length === 0) return clip.captions.length > 0 ? clip : withHeardNoted(clip, since);
  return captioned(clip, hearing, heard, since);
}

/** The same for what came to play since: its captions join those that are there. */
function withRest(clip: Project, hearing: Hearing, heard: HeardCaptions): Project {
  const { id, captionsLanguage } = hearing.clip;
  if (clip.id !== id || clip.captionsLanguage !== captionsLanguage || !isCaptionedByEar(clip)) return clip;
  return joinHeard(clip, heard.words, hearing.clip, newId);
}

const constrained = (next: Project, clip: Project) =>
  constrainGraphics(next, clip, graphicsUnlocked() ? 'touching-video' : 'video');

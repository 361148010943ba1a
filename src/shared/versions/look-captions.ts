import { wordsOfCaptions } from '../captions/edited-words.ts';
import { HOLD_SECONDS, wordsToCaptions } from '../captions/group-words.ts';
import { freeCaptions, holdCaptions } from '../captions/held-captions.ts';
import { setCaptionOffset } from '../edits/caption-offset.ts';
import { groupsAlike, hasHeardWords } from '../edits/caption-track.ts';
import { captionsOnFootage, playTheSame } from '../edits/captions-on-footage.ts';
import type { Caption, CaptionWord } from '../project/caption.ts';
import type { Clip } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import { keptList } from '../project/kept.ts';
import { byStart } from '../project/order.ts';
import { videoEnd } from '../project/queries.ts';
import { clipEnd, EPS } from '../project/time.ts';
import type { Template } from '../templates/template.ts';
import { lookOf } from '../templates/template-look.ts';
import { joinWords } from '../text-words.ts';
import { keptCaptions } from './kept-captions.ts';

/**
 * A look whose captions are longer, shorter or later than the clip's has captions of its own, made of those. One that
 * begins with one of the clip has its name: the user may have it selected.
 */
export function lookCaptions(base: Project, version: Project, template: Template): ShownCaptions {
  if (!hasHeardWords(base)) return typedAt(version, givenOffset(version, template), version.settings.captionOffset);
  const [own, made] = [freeCaptions(base), freeCaptions(version)];
  // The heard words outlive the captions, but a file without captions has none in any look.
  if (own.captions.length === 0 || version.captions === base.captions) return shownCaptions(base);
  const captions = named(made.captions, own.captions, laterIn(version, base));
  return shownCaptions(holdCaptions({ ...made, captions }));
}

type ShownCaptions = Pick<Project, 'captions' | 'heldCaptions'>;

const shownCaptions = ({ captions, heldCaptions }: ShownCaptions): ShownCaptions => ({ captions, heldCaptions });

/** The clip's captions after an edit of a look's: where those are as before, the clip's stay as they were typed. */
export function ownCaptions(
  clip: Project,
  shown: Project,
  edited: Project,
  template: Template,
  newId: () => string,
): ShownCaptions {
  // Another length or timing is the look's alone.
  const isRegrouped = edited.video === shown.video && !groupsAlike(shown.settings, edited.settings);
  if (edited.captions === shown.captions || isRegrouped) return shownCaptions(clip);
  if (shown.captions === clip.captions && groupsAlike(clip.settings, edited.settings)) return shownCaptions(edited);
  if (!hasHeardWords(edited)) return typedAt(edited, edited.settings.captionOffset, givenOffset(shown, template));
  if (isOnlyRetimed(shown.video, edited.video)) {
    return shownCaptions(holdCaptions({ ...clip, video: edited.video, ...captionsOnFootage(clip, edited.video) }));
  }
  const [base, before, after] = [freeCaptions(clip), freeCaptions(shown), saidInVideo(freeCaptions(edited))];
  if (after.captions.length === 0) return shownCaptions(after);

  const kept = keptCaptions(base, before, after, newId);
  const later = laterIn(after, base);
  const made = new Set(before.captions.map(({ id }) => id));
  for (const { id } of base.captions) made.delete(id);
  const known = after.captions.filter(({ id }) => !made.has(id));
  // One that is still to be typed has no words yet.
  const empty = known
    .filter((caption) => !caption.text.trim() && !kept.shown.has(caption))
    .map((caption) => ({ ...caption, start: caption.start - later }));
  const others = [...empty, ...kept.own];
  const changed = after.captions.filter((caption) => !kept.shown.has(caption)).toSorted(byStart);
  const words = wordsOfCaptions(changed, after.captionWords, after.settings.captionOffset);
  const typed = typedBeside(others, [...kept.words, ...words].toSorted(byStart), base, newId);
  const captions = inTurn([...named(typed, known, -later), ...others]);
  return shownCaptions(holdCaptions({ ...after, settings: base.settings, captions }));
}

/** Whether clips play at another speed now, and are else as before. A caption of the look's may lie over several of them. */
const isOnlyRetimed = (before: readonly Clip[], after: readonly Clip[]) =>
  playTheSame(before, after) &&
  after.some((clip) => before.some(({ id, speed }) => id === clip.id && speed !== clip.speed));

/** Where a look shows words before they are heard, what is typed at its end would be said after the video. */
function saidInVideo(project: Project): Project {
  const end = videoEnd(project);
  const captions = project.captions.map((caption) => {
    const late = clipEnd(caption) - project.settings.captionOffset - end;
    return late > EPS && clipEnd(caption) <= end + EPS ? { ...caption, start: caption.start - late } : caption;
  });
  return { ...project, captions: keptList(project.captions, captions) };
}

/** Captions that were typed by hand stand where they are under any template: only what was changed since counts. */
const givenOffset = ({ template: worn }: Project, template: Template): number =>
  lookOf(template, worn?.withCam ?? false).look.captionOffset;

const typedAt = (project: Project, from: number, to: number): ShownCaptions =>
  shownCaptions(setCaptionOffset({ ...project, settings: { ...project.settings, captionOffset: from } }, to));

const laterIn = (version: Project, base: Project) => version.settings.captionOffset - base.settings.captionOffset;

function named(captions: readonly Caption[], known: readonly Caption[], later: number): Caption[] {
  return captions.map((caption) => {
    const begun = known.find(({ start }) => Math.abs(start + later - caption.start) <= EPS);
    return begun ? { ...caption, id: begun.id } : caption;
  });
}

/** When the words of a caption are heard. */
function heardSpan({ start, duration }: Caption, { settings }: Project) {
  const from = start - settings.captionOffset - EPS;
  return { from, to: from + duration };
}

/** Captions of the clip's length, made of the words between others. */
function typedBeside(
  others: readonly Caption[],
  words: readonly CaptionWord[],
  base: Project,
  newId: () => string,
): Caption[] {
  const { captionLength, captionOffset, captionRules } = base.settings;
  const begun = others.map((caption) => heardSpan(caption, base).from);
  const runs = new Map<number, CaptionWord[]>();
  for (const word of words) {
    const place = begun.filter((from) => from <= word.start).length;
    runs.set(place, [...(runs.get(place) ?? []), word]);
  }
  return [...runs.values()]
    .flatMap((run) => wordsToCaptions(run, captionLength, 0, captionRules))
    .map((chunk) => {
      const [start, end] = [chunk.start + captionOffset, chunk.end + captionOffset];
      const next = Math.min(...others.map((other) => other.start).filter((other) => other >= end));
      return { id: newId(), start, duration: (next - end < HOLD_SECONDS ? next : end) - start, text: chunk.text };
    });
}

/** Each ends where the next begins, at the latest. Those that would begin together become one. */
function inTurn(captions: readonly Caption[]): Caption[] {
  const turns: Caption[] = [];
  for (const caption of captions.toSorted(byStart)) {
    const last = turns.pop();
    const room = last ? caption.start - last.start : 0;
    if (!last) turns.push(caption);
    else if (room > EPS) turns.push(last.duration > room + EPS ? { ...last, duration: room } : last, caption);
    else if (!last.text.trim() || !caption.text.trim()) turns.push(last, caption);
    else turns.push({ ...caption, text: joinWords([last.text, caption.text]) });
  }
  return turns;
}

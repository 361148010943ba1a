/*
 * Holds the records of a job's captions and the rules for reading them, without asking the service
 * for anything. A highlight is known by its place, its index in `highlights`, and the same index
 * finds its caption in `list` and its style in `styles`. `captionOf` makes a record from an
 * answer, `fitsChoice` tells whether it still suits the settings, and `rewritten` adapts it when
 * it doesn't.
 */
import {
  type CaptionChoice,
  type CaptionStyle,
  sameCaptionChoice,
  withCaptionStyle,
} from '../../../shared/highlights/caption-choice.ts';
import { captionTexts } from '../../../shared/highlights/caption-texts.ts';
import type { HighlightCaption } from '../../../shared/highlights/highlight-caption.ts';
import { WANTED_MAX } from '../../../shared/highlights/limits.ts';
import type { CaptionAnswer, FoundHighlight } from '../../../shared/highlights/service-answers.ts';
import type { HighlightsJob } from '../job/job.ts';
import type { JobCaptions, KeptCaption, KeptDoneCaption } from '../job/job-captions.ts';

export const newCaptions = (highlights: readonly FoundHighlight[]): JobCaptions => ({
  highlights,
  list: highlights.map(() => ({ status: 'waiting' })),
  queue: [],
  asking: new Set(),
  wanted: [],
  pictures: new Map(),
  segments: null,
  limited: null,
  byHand: new Set(),
  graceUntil: 0,
  stop: new AbortController(),
  replaced: false,
  reported: new Map(),
  styles: new Map<number, CaptionStyle>(),
  told: new Map<number, CaptionChoice>(),
  telling: false,
  tellAgain: false,
});

/** The page never gets what a caption was made from. */
export const publicCaptions = ({ list, styles }: JobCaptions): HighlightCaption[] =>
  list.map((caption, place) => {
    // The cast only lets `written` be taken out of a caption of any status; where there is none,
    // nothing changes.
    const { written: _, ...shown } = caption as KeptDoneCaption;
    const style = styles.get(place);
    return { ...shown, ...(style && { style }) };
  });

/** What the page wants first, and then the best. */
export function captionOrder({ highlights, wanted }: JobCaptions): number[] {
  // The set drops repeated places, and those without a highlight are left out.
  const first = new Set(wanted.slice(0, WANTED_MAX).filter((place) => highlights[place] !== undefined));
  const score = (place: number) => highlights[place]?.score ?? 0;
  const others = [...highlights.keys()].filter((place) => !first.has(place));
  // Equal scores go by place. With scores 5, 9, 1, 9 and place 2 wanted, the order is 2, 1, 3, 0.
  return [...first, ...others.sort((one, other) => score(other) - score(one) || one - other)];
}

/** The highlights stand where they stood; there may be more. */
export const keepsPlaces = (old: readonly FoundHighlight[], next: readonly FoundHighlight[]) =>
  old.every(({ time, start, end }, place) => {
    // A shorter list fails here, since a missing highlight has no time to match.
    const same = next[place];
    return same?.time === time && same.start === start && same.end === end;
  });

/** How the caption of a highlight is to be written now. */
export const choiceNow = (job: HighlightsJob, captions: JobCaptions, place: number): CaptionChoice =>
  withCaptionStyle(job.shop.captionChoice(), captions.styles.get(place));

/** It was written for what is wanted now. */
export const fitsChoice = ({ choice }: KeptDoneCaption, wanted: CaptionChoice) => sameCaptionChoice(choice, wanted);

/** The caption for another choice, without asking anybody; null when that can't be had here. */
export function rewritten(caption: KeptCaption, choice: CaptionChoice): KeptDoneCaption | null {
  // Needs the `written` material from the service, and can't change the language.
  if (caption.status !== 'done' || !caption.written || caption.choice.language !== choice.language) return null;
  return { ...caption, texts: captionTexts(caption.written, choice), choice };
}

/**
 * Keeps the choice that was asked for beside the texts, so that a later change of settings can be
 * noticed. A single caption becomes a list of one when the answer has no choices, and any phase
 * not named here counts as failed.
 */
export function captionOf(answer: CaptionAnswer, choice: CaptionChoice): KeptCaption {
  switch (answer.phase) {
    case 'done': {
      const { caption, choices = [], written } = answer;
      return { status: 'done', texts: choices.length > 0 ? choices : [caption], choice, ...(written && { written }) };
    }
    case 'limit':
      return { status: 'limit', limit: answer.limit };
    case 'unavailable':
      return { status: 'off' };
    default:
      return { status: 'failed' };
  }
}

/*
 * Builds the usage events about a single highlight, from its opening to the undoing of its clip,
 * without sending them. Each builder takes the highlight with its index and gets level and place
 * from `placed`; those that concern a caption add the figures from `takes`. Times are rounded to
 * tenths of a second and lengths are kept from going below zero. The functions read no clock and
 * change nothing, so the same input gives the same event.
 */
import { clamp } from '../../../../shared/clamp.ts';
import type { CaptionStyle } from '../../../../shared/highlights/caption-choice.ts';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import type { HighlightSpan } from '../../../../shared/highlights/not-a-clip.ts';
import type { HighlightUsageEvent } from '../../../../shared/highlights/usage-events.ts';
import { tenths } from './report.ts';

/** What is told of one highlight. The place is that in the service's list, counted from 1. */

type EventOf<Name extends HighlightUsageEvent['name']> = Extract<HighlightUsageEvent, { name: Name }>;

interface ListedHighlight {
  readonly highlight: Highlight;
  /**
   * Counted from 0; `placed` adds the 1.
   */
  readonly index: number;
  /** The length of the whole list. */
  readonly count: number;
}

/** Which of a caption's takes shows; counted from 0. */
export interface CaptionTake {
  readonly pick: number;
  readonly count: number;
  readonly seen: number;
  /** The words as they would go with a clip, and as they were written. */
  readonly text: string;
  readonly written: string;
}

const placed = ({ highlight, index }: ListedHighlight) => ({ level: highlight.level, place: index + 1 });

/**
 * Keeps the figures within 10, and `seen` within the number of choices. A pick of 12 among 15 with
 * 20 seen becomes choice 10, choices 10, seen 10. Without any takes, pick 0 still gives choice 1,
 * beside choices 0 and seen 0.
 */
const takes = ({ pick, count, seen }: CaptionTake) => {
  const choices = clamp(count, 0, 10);
  return { choice: clamp(pick + 1, 1, 10), choices, seen: clamp(seen, 0, choices) };
};

export const openedEvent = (
  listed: ListedHighlight,
  from: EventOf<'highlight_opened'>['from'],
  taken: boolean,
): HighlightUsageEvent => ({
  name: 'highlight_opened',
  ...placed(listed),
  of: listed.count,
  at: Math.max(0, tenths(listed.highlight.time)),
  seconds: Math.max(0, tenths(listed.highlight.end - listed.highlight.start)),
  from,
  taken,
});

export type AfterClip = EventOf<'highlight_clipped'>['then'];

/**
 * The moved values keep their sign, unlike the length. A highlight from 90 to 120.04 clipped from
 * 87.66 to 130 gives `startMoved` -2.3, `endMoved` 10 and 42.3 seconds.
 */
export function clippedEvent(
  listed: ListedHighlight,
  clip: HighlightSpan,
  take: CaptionTake,
  next: AfterClip,
): HighlightUsageEvent {
  const { highlight, count } = listed;
  // Both are trimmed before they are compared, so spaces around the words do not count as an edit,
  // and blanks alone count as no caption.
  const [text, written] = [take.text.trim(), take.written.trim()];
  return {
    name: 'highlight_clipped',
    ...placed(listed),
    of: count,
    seconds: Math.max(0, tenths(clip.end - clip.start)),
    startMoved: tenths(clip.start - highlight.start),
    endMoved: tenths(clip.end - highlight.end),
    caption: text === '' ? 'none' : text === written ? 'written' : 'edited',
    ...takes(take),
    // biome-ignore lint/suspicious/noThenProperty: so the reports name it
    then: next,
  };
}

/**
 * The words themselves are not in the event, only their trimmed length and whether they differ
 * from the written ones.
 */
export const captionUsedEvent = (
  listed: ListedHighlight,
  how: EventOf<'highlight_caption_used'>['how'],
  take: CaptionTake,
): HighlightUsageEvent => ({
  name: 'highlight_caption_used',
  ...placed(listed),
  how,
  edited: take.text.trim() !== take.written.trim(),
  length: take.text.trim().length,
  ...takes(take),
});

export const captionStyleEvent = (listed: ListedHighlight, style: CaptionStyle): HighlightUsageEvent => ({
  name: 'highlight_caption_style',
  ...placed(listed),
  style,
});

/** Both times in ms. */
export const undoneEvent = (
  listed: ListedHighlight,
  clippedAt: number,
  how: EventOf<'highlight_clip_undone'>['how'],
  now: number,
): HighlightUsageEvent => ({
  name: 'highlight_clip_undone',
  ...placed(listed),
  of: listed.count,
  after: Math.max(0, tenths((now - clippedAt) / 1000)),
  how,
});

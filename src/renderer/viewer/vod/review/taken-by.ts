import type { HighlightSpan } from '../../../../shared/highlights/not-a-clip.ts';

const takes = (moment: HighlightSpan, highlight: HighlightSpan) => {
  const both = Math.min(moment.end, highlight.end) - Math.max(moment.start, highlight.start);
  return both > 0 && both >= Math.min(moment.end - moment.start, highlight.end - highlight.start) / 2;
};

/** The first moment that is about the same as a highlight: half of the shorter of them lies in both. */
export const takenBy = <Moment extends HighlightSpan>(highlight: HighlightSpan, moments: readonly Moment[]) =>
  moments.find((moment) => takes(moment, highlight));

/** The highlights that a new mark takes, and no moment before it. */
export const takenAnew = <Each extends HighlightSpan>(
  mark: HighlightSpan,
  highlights: readonly Each[],
  moments: readonly HighlightSpan[],
) => highlights.filter((highlight) => takes(mark, highlight) && !takenBy(highlight, moments));

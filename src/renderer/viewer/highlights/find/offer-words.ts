/*
 * Words an offer for the button and for the line under it. Lengths come in seconds and are shown
 * in hours and minutes. The line names the length to be searched and, where the view knows what is
 * left of the week, adds how the two compare.
 */
import type { HighlightOffer, WeeklyHours } from '../../../../shared/highlights/highlights-state.ts';
import type { Translator } from '../../../../shared/words/translator.ts';
import { formatHoursMinutes } from '../../../frame/display-formats.ts';
import type { OfferView } from '../figures/offer.ts';
import { weekHours } from '../figures/weekly-hours.ts';
import { highlightMessages } from '../highlight-messages.ts';

const lengthText = (seconds: number, t: Translator) => formatHoursMinutes(seconds / 60, t);

export function offerLabel(view: OfferView, isNext: boolean, t: Translator): string {
  if (view.kind !== 'part') return t(highlightMessages.findHighlights);
  return t(isNext ? highlightMessages.findNext : highlightMessages.findFirst, { length: lengthText(view.part, t) });
}

/** What a press costs. */
export function offerLine(
  view: OfferView,
  { growing }: HighlightOffer,
  hours: WeeklyHours | null,
  isNext: boolean,
  t: Translator,
): string {
  const { offerLineVod, offerLineVodSoFar, offerLineNext } = highlightMessages;
  const vod = t(isNext ? offerLineNext : growing ? offerLineVodSoFar : offerLineVod, {
    length: lengthText(view.length, t),
  });
  if (!('left' in view) || view.left === null) return vod;
  // At least a minute, so that 20 seconds left do not read as 0.
  const left = lengthText(Math.max(60, view.left), t);
  // For clips the view's kind does not settle it, so it is worked out here: a length of 7200 with
  // 3600 left does not fit and gets the grace text.
  const fits = view.kind === 'fits' || (view.kind === 'clips' && view.length <= view.left);
  const cost =
    view.kind === 'part'
      ? t(highlightMessages.offerLineTooLong, { left })
      : fits
        ? t(highlightMessages.offerLineFits, { left, hours: weekHours(hours) })
        : t(highlightMessages.offerLineGrace, { left });
  return `${vod} · ${cost}`;
}

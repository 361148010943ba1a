/*
 * Joins the list of found highlights, and the panel of the open one, to the code that opens, clips
 * and passes over highlights. It holds no state: the review says what is open, last opened and
 * lit, and what the user does goes back to review, clipping and passing. The panel is built here
 * and handed to the list together with its highlight.
 */
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import { HighlightsList } from '../../highlights/list/highlights-list.tsx';
import { HighlightPanel } from '../../highlights/panel/highlight-panel.tsx';
import type { VodMoment } from '../moments/vod-moment.ts';
import { PreviewImage } from '../pictures/preview-image.tsx';
import type { PreviewPicture } from '../pictures/previews.ts';
import { takenBy } from '../review/taken-by.ts';
import type { useClipping } from '../review/use-clipping.ts';
import type { Found } from '../review/use-found.ts';
import type { HighlightCaptions } from '../review/use-highlight-captions.ts';
import type { usePassingOver } from '../review/use-passing-over.ts';
import type { HighlightReview, OpenedHighlight } from '../review/use-review.ts';

/**
 * For the panel alone; the list gives its own width to the same picture function.
 */
const PANEL_PICTURE_WIDTH = 320;

interface HighlightsTabProps {
  /**
   * Never null here: the side draws this tab only once there is a result.
   */
  found: Found;
  /** The broadcast still goes on: more of it will be covered. */
  growing: boolean;
  moments: readonly VodMoment[];
  captions: HighlightCaptions;
  review: HighlightReview;
  clipping: ReturnType<typeof useClipping>;
  passing: ReturnType<typeof usePassingOver>;
  pictureAt: (time: number) => PreviewPicture | null;
  titleOf: (moment: VodMoment) => string;
  onTitle: (moment: VodMoment, title: string) => void;
  onWanted: (rows: readonly Highlight[]) => void;
}

/** The found highlights, and the one that is open. */
export function HighlightsTab({
  found,
  moments,
  captions,
  review,
  clipping,
  passing,
  pictureAt,
  ...props
}: HighlightsTabProps) {
  const { done, list } = found;
  const rough = done.rough ?? false;
  // Null in place of the function means captions are off, and the panel's caption is then null
  // too.
  const captionOf = captions.isOn ? captions.captionOf : null;
  const picture = ({ time }: Highlight, width: number) => <PreviewImage picture={pictureAt(time)} width={width} />;
  // The key gives each highlight a fresh panel, so nothing typed or set in one carries over to the
  // next. The place counts from 1: index 2 of 8 shown reads as 3 of 8, and a highlight that is in
  // the whole list but not among the shown ones gets 0.
  const panel = ({ highlight, span, taken }: OpenedHighlight) => (
    <HighlightPanel
      key={highlight.time}
      highlight={highlight}
      rough={rough}
      place={list.shown.indexOf(highlight) + 1}
      count={list.shown.length}
      picture={picture(highlight, PANEL_PICTURE_WIDTH)}
      span={span}
      caption={captionOf?.(highlight) ?? null}
      taken={taken && { title: props.titleOf(taken), onTitle: (title) => props.onTitle(taken, title) }}
      onClip={clipping.clip}
      onUndo={clipping.undo && (() => clipping.undo?.('button'))}
      onStep={review.step}
      onNotAClip={() => passing.pass(highlight, true)}
      onClose={review.close}
    />
  );
  // Opening as 'row' matters: a taken highlight then leads to its moment on the other tab instead
  // of opening its panel.
  return (
    <HighlightsList
      found={list}
      rough={rough}
      covers={props.growing ? null : (done.covers ?? null)}
      captionOf={captionOf}
      isTaken={(highlight) => takenBy(highlight, moments) !== undefined}
      pictureOf={picture}
      opened={review.opened && { highlight: review.opened.highlight, panel: panel(review.opened) }}
      near={review.lastOpened}
      lit={review.lit}
      onOpen={(highlight) => review.open(highlight, 'row')}
      onLight={review.light}
      onNotAClip={(highlight) => passing.pass(highlight, false)}
      onPutBack={passing.putBack}
      onWanted={props.onWanted}
    />
  );
}

/*
 * Chooses between two bars: the whole VOD, or the close-up of the highlight that is open in the
 * review. Opening a highlight on the whole bar switches to the close-up, and closing it there
 * brings the whole bar back. Both get the same time and seek callbacks, but edges dragged in the
 * close-up go to the review, and those on the whole bar to the marks.
 */
import type { Highlight } from '../../../shared/highlights/highlight.ts';
import type { VodId } from '../../../shared/links/vod-ids.ts';
import type { VodInfo, VodPreviews } from '../../../shared/vods/vod-info.ts';
import { type Store, useStore } from '../../stores/store.ts';
import { isBeingWritten } from '../highlights/captions/caption-handle.ts';
import { isAnswered } from '../highlights/figures/search-box.ts';
import type { BarHighlights } from './bar/highlight-tags.tsx';
import { VodSeekBar } from './bar/vod-seek-bar.tsx';
import { ZoomedBar } from './close-up/zoomed-bar.tsx';
import type { VodMark } from './moments/vod-mark.ts';
import type { VodMoment } from './moments/vod-moment.ts';
import type { useVodPictures } from './pictures/use-vod-pictures.ts';
import { takenBy } from './review/taken-by.ts';
import type { useHighlights } from './review/use-highlights.ts';
import { useSeekBarData } from './use-seek-bar-data.ts';

interface VodTimelineProps {
  vodId: VodId;
  info: VodInfo;
  duration: number;
  time: Store<number>;
  previews: VodPreviews | null;
  pictures: ReturnType<typeof useVodPictures>;
  reviewed: ReturnType<typeof useHighlights>;
  moments: readonly VodMoment[];
  keepCentred: boolean;
  /**
   * For the whole bar only: in the close-up review.move comes after the spread and takes its
   * place.
   */
  onMarkChange: (mark: VodMark) => void;
  onSeek: (time: number) => void;
  onScrub: (time: number) => void;
}

/** The whole VOD, or the open highlight from near by. */
export function VodTimeline({ vodId, info, previews, pictures, reviewed, moments, ...line }: VodTimelineProps) {
  // This and the store below are read before the early return, since hooks must run in the same
  // order whichever bar shows.
  const { details, comments } = useSeekBarData(vodId, info.platform);
  const { search, found, captions, marking, review } = reviewed;
  // Asks only whether the search is answered, not for its figures, which change each second.
  const isKnown = useStore({
    subscribe: search.shown.subscribe,
    current: () => isAnswered(search.shown.current().state),
  });
  const { opened } = review;
  const pictureAt = pictures.film && pictures.along;
  if (opened) {
    // The mark needs an id though the span need not be a moment, so it gets 0, as in the review's
    // setEdge. The key starts a fresh close-up for each highlight.
    const { highlight, span, movable } = opened;
    return (
      <ZoomedBar
        key={highlight.time}
        {...line}
        mark={{ id: 0, ...span }}
        editable={movable}
        fps={info.fps}
        pictureAt={pictureAt}
        film={pictures.film && pictures.closeUp}
        onMarkChange={review.move}
        onStretch={pictures.wantStrip}
        onWhole={review.close}
      />
    );
  }
  const captionOf = (highlight: Highlight) => {
    const caption = captions.captionOf(highlight);
    // Three answers: the trimmed text, an empty string while the caption is still being written,
    // and null when it has no text and none is on its way.
    return caption.text.trim() || (isBeingWritten(caption) ? '' : null);
  };
  const onBar: BarHighlights | null = found && {
    list: found.list.shown,
    rough: found.done.rough ?? false,
    lit: review.lit,
    captionOf: captions.isOn ? captionOf : null,
    isTaken: (highlight) => takenBy(highlight, moments) !== undefined,
    pictureOf: ({ time }) => pictures.card(time),
    // As 'seekbar', a taken highlight selects its moment, so the whole bar stays.
    onOpen: (highlight) => review.open(highlight, 'seekbar'),
    onLight: review.light,
  };
  // Unknown details count as having clips, so the lane is not dropped before the answer is there;
  // an empty list counts as none. This matters for Twitch alone: YouTube has the lane in any case.
  const hasClips = details === null || Boolean(details.clips?.length);
  return (
    <VodSeekBar
      {...line}
      previews={previews}
      film={pictures.film}
      pictureAt={pictures.along}
      details={details}
      comments={comments}
      lane={
        info.platform === 'youtube' || (info.platform === 'twitch' && isKnown && !found?.list.shown.length && hasClips)
      }
      marks={moments.filter(({ clipId }) => !clipId)}
      picked={marking.selected}
      pendingStart={marking.pendingStart}
      search={search}
      highlights={onBar}
    />
  );
}

import { captionChoiceOf, sameCaptionChoice, withCaptionStyle } from '../../../../shared/highlights/caption-choice.ts';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import { captionSettled } from '../../../../shared/highlights/highlight-caption.ts';
import type { HighlightSpan } from '../../../../shared/highlights/not-a-clip.ts';
import type { HighlightsKey, VodId } from '../../../../shared/links/vod-ids.ts';
import type { AppSettings } from '../../../../shared/settings/app-settings.ts';
import { type Store, useStore } from '../../../stores/store.ts';
import { useT } from '../../../words/use-t.ts';
import type { CaptionHandle } from '../../highlights/captions/caption-handle.ts';
import { pickedTake, takesOf, writtenText } from '../../highlights/captions/caption-text.ts';
import { askForCaption, useCaptions } from '../../highlights/follow/use-captions.ts';
import { type CaptionTake, captionStyleEvent, captionUsedEvent } from '../../highlights/usage/highlight-events.ts';
import { reportHighlight } from '../../highlights/usage/report.ts';
import type { VodMoment } from '../moments/vod-moment.ts';
import { changeWork, type Review, workOn } from './review.ts';
import { takenAnew } from './taken-by.ts';
import type { Found } from './use-found.ts';

interface CaptionsOfVod {
  readonly vodId: VodId;
  readonly searchKey: HighlightsKey;
  readonly found: Found | null;
  readonly kept: Store<Review>;
  /** Those that show. */
  readonly moments: readonly VodMoment[];
  readonly settings: AppSettings | null;
}

/** The captions of the found highlights, as they were written and as the user has changed them. */
export function useHighlightCaptions({ vodId, searchKey, found, kept, moments, settings }: CaptionsOfVod) {
  const { language } = useT();
  const all = found?.list.all ?? null;
  const captions = useCaptions(vodId, searchKey, all);
  const reviewed = useStore(kept);
  const choice = settings && captionChoiceOf(settings, language);
  const isOn = found !== null && !found.done.rough && !captions?.every(({ status }) => status === 'off');

  const captionAt = (highlight: Highlight) => captions?.[all?.indexOf(highlight) ?? -1] ?? null;
  /** The take that shows, with the words that go with a clip. */
  const takeOf = (highlight: Highlight): CaptionTake => {
    const caption = captionAt(highlight);
    const { pick, seen, edits } = workOn(reviewed, highlight.time);
    const shown = caption?.status === 'done' ? pickedTake(caption, pick) : pick;
    const written = writtenText(caption, shown);
    return { pick: shown, count: takesOf(caption), seen: seen.length, text: edits[shown] ?? written, written };
  };
  const listed = (highlight: Highlight) => ({
    highlight,
    index: all?.indexOf(highlight) ?? 0,
    count: all?.length ?? 0,
  });

  const captionOf = (highlight: Highlight): CaptionHandle => {
    const caption = captionAt(highlight);
    const { pick, count, text } = takeOf(highlight);
    const { edits, seen } = workOn(reviewed, highlight.time);
    const isEdited = edits[pick] !== undefined;
    const own = choice && withCaptionStyle(choice, caption?.style);
    const { index } = listed(highlight);
    const change = (work: Parameters<typeof changeWork>[2]) =>
      kept.emit(changeWork(kept.current(), highlight.time, work));
    return {
      status: caption?.status ?? 'waiting',
      text,
      isEdited,
      pick,
      takes: count,
      isRewriting: !isEdited && own !== null && caption?.status === 'done' && !sameCaptionChoice(caption.choice, own),
      choice: own,
      onPick: (take) => change({ pick: take, seen: [...new Set([...seen, take])] }),
      onEdit: (words) => change({ edits: { ...workOn(kept.current(), highlight.time).edits, [pick]: words } }),
      onStyle: (style) => {
        reportHighlight(vodId, captionStyleEvent(listed(highlight), style));
        strovia
          .highlightCaptionStyle(vodId, index, style)
          .catch((error) => console.warn("[highlights] a caption's style couldn't be asked", error));
      },
      onCopied: () => reportHighlight(vodId, captionUsedEvent(listed(highlight), 'copied', takeOf(highlight))),
      onAgain: () => askForCaption(vodId, index, true),
    };
  };

  /** The title of a new mark: the caption of the highlight that it takes, most likely one that the user has changed. */
  const titleUnder = (mark: HighlightSpan): string => {
    if (!found || found.done.rough) return '';
    const taken = takenAnew(mark, found.list.all, moments);
    const isChanged = ({ time }: Highlight) => {
      const { pick, edits } = workOn(reviewed, time);
      return pick > 0 || Object.keys(edits).length > 0;
    };
    const highlight = taken.find(isChanged) ?? taken[0];
    return highlight && found.list.shown.includes(highlight) ? takeOf(highlight).text.trim() : '';
  };

  return {
    isOn,
    captionOf,
    takeOf,
    listed,
    titleUnder,
    isWaiting: (highlight: Highlight) => captionAt(highlight)?.status === 'waiting',
    isRewriting: isOn && (all?.some((highlight) => captionOf(highlight).isRewriting) ?? false),
    /** How many highlights have all the words that they will get. */
    settled: isOn ? (captions?.filter(captionSettled).length ?? 0) : 0,
  };
}
export type HighlightCaptions = ReturnType<typeof useHighlightCaptions>;

/*
 * Shows one button with lines under it, for an offer to search or for a search under way. An offer
 * is turned into a view that gives the label and the cost; a view of kind 'none' puts the note
 * about the weekly hours in place of the whole stage. A press is remembered at once, so the button
 * looks busy before `now` turns to 'working'. Both states render the same FindButton, so its label
 * and outline move on instead of starting anew.
 */
import './find-stage.css';
import { useRef, useState } from 'react';
import type { HighlightOffer, WeeklyHours } from '../../../../shared/highlights/highlights-state.ts';
import { GetHelp } from '../../../words/get-help.tsx';
import { useT } from '../../../words/use-t.ts';
import type { TimeLeft } from '../estimates/time-left.ts';
import { type OfferView, offerView } from '../figures/offer.ts';
import { searchProgress, type WorkingBox } from '../figures/search-box.ts';
import { weekHours } from '../figures/weekly-hours.ts';
import { useFocusHandover } from '../focus-handover.ts';
import { highlightMessages } from '../highlight-messages.ts';
import { FindButton } from './button/find-button.tsx';
import { type FindingWords, useFindingWords } from './finding-words.ts';
import { NoHours } from './no-hours.tsx';
import { offerLabel, offerLine } from './offer-words.ts';

export type FindNow =
  | {
      readonly kind: 'offer';
      readonly offer: HighlightOffer;
      readonly hours: WeeklyHours | null;
      /** It is for the rest of a VOD whose first highlights show. */
      readonly isNext: boolean;
    }
  | {
      readonly kind: 'working';
      readonly box: WorkingBox;
      readonly left: TimeLeft | null;
      /** As the bar is drawn. */
      readonly drawn: number | null;
    };

interface FindStageProps {
  now: FindNow;
  /** No list stands under it. */
  alone: boolean;
  /** Answers whether the request came through. */
  onFind: (view: OfferView) => Promise<boolean>;
  onStop: () => void;
}

/** The button that finds a VOD's highlights, what that costs, and how far it is. */
export function FindStage({ now, alone, onFind, onStop }: FindStageProps) {
  const t = useT();
  const stage = useRef<HTMLDivElement>(null);
  useFocusHandover(stage);
  // Holds the offer object itself and not a flag: another offer object no longer equals it, so the
  // button can be pressed again without a reset.
  const [pressed, setPressed] = useState<HighlightOffer | null>(null);
  const box = now.kind === 'working' ? now.box : null;
  // Called for an offer as well: hooks must run on every render, before the early return below,
  // and the title serves as the label between a press and the start of the search.
  const words = useFindingWords(box, now.kind === 'working' ? now.left : null);
  const view = now.kind === 'offer' ? offerView(now.offer, now.hours) : null;
  if (now.kind === 'offer' && view?.kind === 'none') {
    return <NoHours resetsAt={now.hours?.resetsAt ?? null} perWeek={weekHours(now.hours)} />;
  }
  const isPressed = now.kind === 'offer' && now.offer === pressed;
  const press = async () => {
    if (now.kind !== 'offer' || !view) return;
    const { offer } = now;
    setPressed(offer);
    // A refused request frees the button again, but only if no later offer has been pressed in the
    // meantime.
    if (!(await onFind(view))) setPressed((latest) => (latest === offer ? null : latest));
  };
  // Null while the search waits, checks or sets up; the button then gets no measure, even if
  // `drawn` has a value.
  const real = searchProgress(box);
  return (
    <div ref={stage} className="sv-find-stage" data-alone={alone ? '' : undefined}>
      <FindButton
        label={view && now.kind === 'offer' && !isPressed ? offerLabel(view, now.isNext, t) : words.title}
        working={box !== null || isPressed}
        progress={real === null || now.kind === 'offer' ? null : (now.drawn ?? real)}
        onPress={() => void press()}
      />
      <div className="sv-find-lines">
        {now.kind === 'offer' && view && (
          <p className="sv-note">{offerLine(view, now.offer, now.hours, now.isNext, t)}</p>
        )}
        {box && (
          <>
            <WorkingLines words={words} />
            <div
              className="sv-hidden"
              role="progressbar"
              aria-label={words.title}
              aria-valuemin={0}
              aria-valuemax={100}
              aria-valuenow={box.waiting ? undefined : Math.round(box.progress * 100)}
            />
            <button type="button" className="btn sv-quiet sv-small" data-control="stop" onClick={onStop}>
              {t(highlightMessages.stop)}
            </button>
          </>
        )}
      </div>
    </div>
  );
}

/** The button itself shows the title. */
const WorkingLines = ({ words: { title, after, lines, tools } }: { words: FindingWords }) => (
  <div className="sv-note" role="status">
    <span className="sv-hidden">
      {title}
      {after && ' · '}
    </span>
    {after && <p>{after}</p>}
    <SearchLines lines={lines} tools={tools} />
  </div>
);

/**
 * A line is its own key, so no two lines of one search may read the same. Help is offered only
 * where `stopped` is set.
 */
export const SearchLines = ({ lines, tools }: Pick<FindingWords, 'lines' | 'tools'>) => (
  <>
    {tools && (
      <p>
        {tools.text} {tools.stopped && <GetHelp />}
      </p>
    )}
    {lines.map((line) => (
      <p key={line}>{line}</p>
    ))}
  </>
);

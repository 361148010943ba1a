/*
 * Shows a running search as a note with a bar, or how it ended when it left no list. The kind of
 * box picks one of three views, and 'stopped' and 'failed' share the one with a button to begin
 * again. The words come from the same hook as those of the big button, while GlideSpan draws the
 * bar from the segment and the box's progress.
 */
import { useRef } from 'react';
import { explainFailure } from '../../../../shared/words/failure.ts';
import { commonMessages } from '../../../words/common-messages.ts';
import { useT } from '../../../words/use-t.ts';
import type { TimeLeft } from '../estimates/time-left.ts';
import type { SearchBox, WorkingBox } from '../figures/search-box.ts';
import { useFocusHandover } from '../focus-handover.ts';
import type { GlideSegment } from '../glide/glide-segment.ts';
import { GlideSpan } from '../glide/glide-span.tsx';
import { highlightMessages } from '../highlight-messages.ts';
import { SearchLines } from './find-stage.tsx';
import { useFindingWords } from './finding-words.ts';
import { NoHours } from './no-hours.tsx';

interface SearchProgressProps {
  box: SearchBox;
  left: TimeLeft | null;
  segment: GlideSegment | null;
  /** Begins anew. */
  onAgain: () => void;
  /**
   * Without it no stop button shows.
   */
  onStop?: (() => void) | undefined;
}

/** A search above the list or beside the user's clips, and how it ended where there is no list. */
export function SearchProgress({ box, onAgain, ...working }: SearchProgressProps) {
  // The note about the hours has no button, so `onAgain` goes unused here.
  if (box.kind === 'limit') return <NoHours resetsAt={box.resetsAt} perWeek={box.perWeek} />;
  if (box.kind === 'working') return <Working box={box} {...working} />;
  return <Ended box={box} onAgain={onAgain} />;
}

interface EndedProps extends Pick<SearchProgressProps, 'onAgain'> {
  /**
   * What remains once 'limit' and 'working' are dealt with. A new kind of box fails the type check
   * where Ended is rendered until it gets a branch of its own.
   */
  box: Extract<SearchBox, { kind: 'stopped' | 'failed' }>;
}

function Ended({ box, onAgain }: EndedProps) {
  const t = useT();
  const note = useRef<HTMLDivElement>(null);
  useFocusHandover(note);
  const isStopped = box.kind === 'stopped';
  return (
    <div ref={note} className="sv-inset sv-search-note">
      <b role="status">
        {isStopped
          ? t(highlightMessages.stopped)
          : explainFailure(t, t(highlightMessages.failed), box.offline ? 'connection' : null)}
      </b>
      <button type="button" className="btn sv-small" data-control="again" onClick={onAgain}>
        {t(isStopped ? highlightMessages.startAgain : commonMessages.tryAgain)}
      </button>
    </div>
  );
}

function Working({ box, left, segment, onStop }: { box: WorkingBox } & Omit<SearchProgressProps, 'box' | 'onAgain'>) {
  const t = useT();
  const { title, after, lines, tools } = useFindingWords(box, left);
  // While the box waits, aria-valuenow is left out, which tells assistive technology that the
  // progress is unknown; otherwise 0.426 is given as 43.
  return (
    <div className="sv-inset sv-search-note">
      <div role="status">
        <b>{title}</b>
        {after && ` · ${after}`}
        <SearchLines lines={lines} tools={tools} />
      </div>
      <div
        className="sv-search-bar"
        role="progressbar"
        aria-label={title}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={box.waiting ? undefined : Math.round(box.progress * 100)}
        data-waiting={box.waiting ? '' : undefined}
      >
        {box.waiting ? <span /> : <GlideSpan segment={segment} value={box.progress} draw={filledTo} />}
      </div>
      {onStop && (
        <button type="button" className="btn sv-small" data-control="stop" onClick={onStop}>
          {t(highlightMessages.stop)}
        </button>
      )}
    </div>
  );
}

/**
 * A share of 0.25 scales the bar to a quarter; a transform needs no new layout, unlike a width.
 * Kept outside the component, it stays the same function from render to render.
 */
const filledTo = (share: number) => `scaleX(${share})`;

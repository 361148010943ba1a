import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { viewerMessages } from '../../../words/viewer-messages.ts';
import { captureText } from '../../clipping/capture-text.ts';
import type { HighlightReview } from '../review/use-review.ts';
import type { useMarking } from './use-marking.ts';
import type { Edge } from './vod-mark.ts';

interface MarkActionsProps {
  marking: ReturnType<typeof useMarking>;
  highlights: HighlightReview;
  /** The clip length. */
  seconds: number;
}

/** Marks a clip by its two ends, or the last seconds at once; while a highlight is open, sets the ends of that. */
export function MarkActions({ marking, highlights, seconds }: MarkActionsProps) {
  const t = useT();
  const { pendingStart, markStart, markEnd, clipLast } = marking;
  if (highlights.opened) {
    const edge = (side: Edge, name: string, hint: string, key: string) => (
      <button
        type="button"
        className="btn"
        title={hint}
        disabled={!highlights.opened?.movable}
        onClick={() => highlights.setEdge(side)}
      >
        {name} <kbd>{key}</kbd>
      </button>
    );
    return (
      <>
        {edge('start', t(viewerMessages.startHere), t(viewerMessages.startHereHint), 'I')}
        {edge('end', t(viewerMessages.endHere), t(viewerMessages.endHereHint), 'O')}
      </>
    );
  }
  const isMarking = pendingStart !== null;
  return (
    <>
      <button
        type="button"
        className="btn"
        data-marking={isMarking ? '' : undefined}
        title={t(isMarking ? viewerMessages.markEndHint : viewerMessages.markStartHint)}
        onClick={isMarking ? markEnd : markStart}
      >
        {t(isMarking ? viewerMessages.markEnd : viewerMessages.markStart)} <kbd>{isMarking ? 'O' : 'I'}</kbd>
      </button>
      <button type="button" className="btn sv-main" onClick={clipLast}>
        <Icon name="i-scissors" />
        {t(viewerMessages.clipDuration, { duration: captureText(seconds, t) })}
      </button>
    </>
  );
}

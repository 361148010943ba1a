import { onFirstClick } from '../../../widgets/double-clicks.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { captureText } from '../../clipping/capture-text.ts';
import { viewerMessages } from '../../viewer-messages.ts';
import { vodMessages } from '../vod-messages.ts';
import { momentsMessages } from './moments-messages.ts';
import type { useMarking } from './use-marking.ts';

interface MarkActionsProps {
  marking: ReturnType<typeof useMarking>;
  /** The clip length. */
  seconds: number;
  /** How many the user has made. */
  moments: number;
}

/** Marks a clip by its two ends, or the last seconds at once. */
export function MarkActions({ marking, seconds, moments }: MarkActionsProps) {
  const t = useT();
  const { pendingStart, markStart, markEnd, clipLast } = marking;
  const isMarking = pendingStart !== null;
  return (
    <>
      <button
        type="button"
        className="btn"
        data-marking={isMarking ? '' : undefined}
        title={t(isMarking ? momentsMessages.markEndHint : momentsMessages.markStartHint)}
        onClick={onFirstClick(isMarking ? markEnd : markStart)}
      >
        {t(isMarking ? vodMessages.markEnd : vodMessages.markStart)} <kbd>{isMarking ? 'O' : 'I'}</kbd>
      </button>
      <button type="button" className="btn sv-main" onClick={onFirstClick(clipLast)}>
        <Icon name="i-scissors" />
        {t(viewerMessages.clipDuration, { duration: captureText(seconds, t) })}
      </button>
      {/* Who doesn't see the new row hears of it. */}
      <span className="sv-hidden" role="status">
        {moments > 0 && `${t(vodMessages.yourClips)}: ${moments}`}
      </span>
    </>
  );
}

import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { viewerMessages } from '../../../words/viewer-messages.ts';
import { captureText } from '../../clipping/capture-text.ts';
import type { useMarking } from './use-marking.ts';

interface MarkActionsProps {
  marking: ReturnType<typeof useMarking>;
  /** The clip length. */
  seconds: number;
}

/** Marks a clip by its two ends, or the last seconds at once. */
export function MarkActions({ marking, seconds }: MarkActionsProps) {
  const t = useT();
  const { pendingStart, markStart, markEnd, clipLast } = marking;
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

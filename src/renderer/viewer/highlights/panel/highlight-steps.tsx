/*
 * Draws the previous and next buttons with the place among all highlights beside them. It keeps no
 * state: a press only reports a direction, and the shown place moves when the parent passes a new
 * one.
 */
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { highlightMessages } from '../highlight-messages.ts';

interface HighlightStepsProps {
  /** Counted from 1. */
  place: number;
  /**
   * With 7 highlights, previous is disabled at place 1 and next at place 7. With a single one both
   * are disabled, so `onStep` is not asked to go past either end.
   */
  count: number;
  onStep: (direction: 1 | -1) => void;
}

/** Leads through the highlights one by one. */
export function HighlightSteps({ place, count, onStep }: HighlightStepsProps) {
  const t = useT();
  return (
    <span className="sv-hl-steps">
      <button
        type="button"
        className="btn sv-quiet sv-icon sv-small"
        data-control="previous"
        disabled={place <= 1}
        title={t(highlightMessages.previousHint)}
        aria-label={t(highlightMessages.previous)}
        onClick={() => onStep(-1)}
      >
        <Icon name="i-chevron" />
      </button>
      <button
        type="button"
        className="btn sv-quiet sv-icon sv-small"
        data-control="next"
        disabled={place >= count}
        title={t(highlightMessages.nextHint)}
        aria-label={t(highlightMessages.next)}
        onClick={() => onStep(1)}
      >
        <Icon name="i-chevron" />
      </button>
      <span className="sv-note">{t(highlightMessages.highlightPlace, { n: place, count })}</span>
    </span>
  );
}

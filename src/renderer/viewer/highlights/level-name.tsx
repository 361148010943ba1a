/*
 * Shows a level as three bars and its name. The bars are the same elements for every level and
 * hidden from screen readers; only data-level tells the styles which level it is.
 */
import './level-name.css';
import type { HighlightLevel } from '../../../shared/highlights/highlight.ts';
import type { Message } from '../../../shared/words/message.ts';
import { useT } from '../../words/use-t.ts';
import { highlightMessages } from './highlight-messages.ts';

/**
 * Holds messages, not finished text, so that each place translates them when it draws.
 */
export const LEVEL_NAMES: Readonly<Record<HighlightLevel, Message>> = {
  'very-likely': highlightMessages.veryLikely,
  likely: highlightMessages.likely,
  maybe: highlightMessages.maybe,
};

/** How likely a highlight is worth a clip: as three bars, and in words. */
export const LevelName = ({ level }: { level: HighlightLevel }) => (
  <span className="sv-highlight-level" data-level={level}>
    <span aria-hidden="true">
      <i />
      <i />
      <i />
    </span>
    {useT()(LEVEL_NAMES[level])}
  </span>
);

/*
 * Shows a button with the number of passed-over highlights, which opens a popover to put them back
 * one by one. The browser opens and closes it through the shared id; code steps in only to move
 * the focus and to close it after the last one.
 */
import { useId, useRef } from 'react';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import { formatPosition } from '../../../frame/display-formats.ts';
import { useT } from '../../../words/use-t.ts';
import { highlightMessages } from '../highlight-messages.ts';
import { LevelName } from '../level-name.tsx';

interface RemovedMenuProps {
  removed: readonly Highlight[];
  rough: boolean;
  onPutBack: (highlight: Highlight) => void;
}

/** What the user has passed over, to be put back. */
export function RemovedMenu({ removed, rough, onPutBack }: RemovedMenuProps) {
  const t = useT();
  const id = useId();
  const menu = useRef<HTMLFieldSetElement>(null);
  const name = t(highlightMessages.notClipsCount, { count: removed.length });
  const putBack = (highlight: Highlight, place: number) => {
    // Only the popover's own buttons are searched, one for each row, so a button's index is the
    // row's place.
    const buttons = menu.current?.querySelectorAll('button') ?? [];
    // Focus moves before the row goes: to the next button, or from the last row to the one before,
    // as from place 2 of three to place 1.
    (buttons[place + 1] ?? buttons[place - 1])?.focus();
    // With its only row put back the popover would stand empty, so it closes first.
    if (removed.length === 1) menu.current?.hidePopover();
    onPutBack(highlight);
  };
  return (
    <span className="sv-removed">
      <button type="button" className="btn sv-quiet sv-small" popoverTarget={id}>
        {name}
      </button>
      <fieldset ref={menu} id={id} popover="auto" aria-label={name}>
        {removed.map((highlight, place) => (
          <p key={highlight.time}>
            <span>{formatPosition(highlight.start)}</span>
            {!rough && <LevelName level={highlight.level} />}
            <button type="button" className="btn sv-small" onClick={() => putBack(highlight, place)}>
              {t(highlightMessages.putBack)}
            </button>
          </p>
        ))}
      </fieldset>
    </span>
  );
}

/*
 * Draws one highlight as a picture button that opens it, with its words beside it. The card keeps
 * no state of its own: what happens goes out through the callbacks, gathered in "on". Pointer and
 * keyboard report the picture in the same way, but focus counts only when it is visible, so a mere
 * click doesn't report it a second time. The data-control mark on the button is what
 * HighlightsList looks for when it moves the focus.
 */
import { type ReactNode, useRef } from 'react';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { captureText } from '../../clipping/capture-text.ts';
import { CaptionBox } from '../captions/caption-box.tsx';
import type { CaptionHandle } from '../captions/caption-handle.ts';
import { CaptionTools } from '../captions/caption-tools.tsx';
import { useFocusHandover } from '../focus-handover.ts';
import { highlightMessages } from '../highlight-messages.ts';
import { LEVEL_NAMES } from '../level-name.tsx';
import { HighlightMeta } from './highlight-meta.tsx';

interface HighlightCardProps {
  highlight: Highlight;
  /**
   * A rough list has no levels to show, so the level is left out of the button's name and the line
   * below.
   */
  rough: boolean;
  /** It is a clip of the user's already. */
  taken: boolean;
  picture: ReactNode;
  /** null: the list has no captions. */
  caption: CaptionHandle | null;
  onOpen: () => void;
  /** The picture is pointed at, or no longer. */
  onPoint: (picture: HTMLElement | null) => void;
  /**
   * Gets the element with the words, or null when the peek ends; the list decides whether they are
   * cut off enough for a tip.
   */
  onPeek: (words: HTMLElement | null) => void;
  /**
   * Can be called only while the highlight isn't taken, since the cross is left out after that.
   */
  onNotAClip: () => void;
}

/** One highlight in the list. */
export function HighlightCard({ highlight, rough, taken, picture, caption, ...on }: HighlightCardProps) {
  const t = useT();
  const card = useRef<HTMLDivElement>(null);
  useFocusHandover(card);
  const length = captureText(highlight.end - highlight.start, t);
  // An aria-label replaces the button's content for screen readers, so the length and the check
  // mark have to be said here too. Parts that don't apply are false and filtered out: a rough
  // highlight that isn't taken is named by its length alone.
  const name = [!rough && t(LEVEL_NAMES[highlight.level]), length, taken && t(highlightMessages.added)];
  return (
    <div ref={card} className="sv-hl-card">
      <span className="sv-hl-picture">
        <button
          type="button"
          data-control="open"
          aria-label={name.filter(Boolean).join(', ')}
          onClick={on.onOpen}
          onPointerEnter={({ currentTarget }) => on.onPoint(currentTarget)}
          onPointerLeave={() => on.onPoint(null)}
          onFocus={({ currentTarget }) => currentTarget.matches(':focus-visible') && on.onPoint(currentTarget)}
          onBlur={() => on.onPoint(null)}
        >
          {picture}
          {taken && <Icon name="i-check" />}
          <b>{length}</b>
        </button>
        {!taken && (
          <button
            type="button"
            className="sv-hl-cross"
            title={t(highlightMessages.notAClip)}
            aria-label={t(highlightMessages.notAClip)}
            onClick={on.onNotAClip}
          >
            <Icon name="i-x" />
          </button>
        )}
      </span>
      <span className="sv-hl-words">
        {caption && <CaptionBox caption={caption} onPeek={on.onPeek} />}
        <span className="sv-hl-foot">
          <HighlightMeta highlight={highlight} rough={rough} />
          {caption && <CaptionTools caption={caption} />}
        </span>
      </span>
    </div>
  );
}

/*
 * Draws one button for each entry of CAPTION_STYLES and marks the current one; the picked style
 * belongs to the caller.
 */
import type { CaptionStyle } from '../../../../shared/highlights/caption-choice.ts';
import { CAPTION_STYLES } from '../../../../shared/settings/choices.ts';
import { captionStyleMessages, captionStyleNames } from '../../../words/caption-style-messages.ts';
import { useT } from '../../../words/use-t.ts';

interface StyleChoiceProps {
  /**
   * Undefined marks none as picked, and then a press on any button reports its style; otherwise a
   * press on the picked one does nothing.
   */
  style: CaptionStyle | undefined;
  onStyle: (style: CaptionStyle) => void;
}

/** How much a caption says. */
export function StyleChoice({ style, onStyle }: StyleChoiceProps) {
  const t = useT();
  return (
    <fieldset className="seg" aria-label={t(captionStyleMessages.captionStyle)}>
      {CAPTION_STYLES.map((each) => (
        <button
          key={each}
          type="button"
          className={each === style ? 'on' : undefined}
          aria-pressed={each === style}
          data-control={`style-${each}`}
          onClick={() => each !== style && onStyle(each)}
        >
          {t(captionStyleNames[each])}
        </button>
      ))}
    </fieldset>
  );
}

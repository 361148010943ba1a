/*
 * Lays out the open highlight: steps and close at the top, then the picture with its length, the
 * words, and the choice between dismissing and clipping. It holds no state of its own; each press
 * goes up through a callback, and the parent answers with new props. Whether `taken` is set
 * decides the lower half: an untaken highlight gets its caption, styles and `Actions`, a taken one
 * gets `ClipTitle` and `Added`. `useFocusHandover` is called for the panel and again for either
 * footer, as these replace each other while the panel stays.
 */
import './highlight-panel.css';
import { type ReactNode, useRef } from 'react';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import type { HighlightSpan } from '../../../../shared/highlights/not-a-clip.ts';
import { shownKey } from '../../../frame/keyboard.ts';
import { onFirstClick } from '../../../widgets/double-clicks.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { commonMessages } from '../../../words/common-messages.ts';
import { shortcutMessages } from '../../../words/shortcut-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { captureText } from '../../clipping/capture-text.ts';
import { viewerMessages } from '../../viewer-messages.ts';
import { CaptionCard } from '../captions/caption-card.tsx';
import type { CaptionHandle } from '../captions/caption-handle.ts';
import { StyleChoice } from '../captions/style-choice.tsx';
import { useFocusHandover } from '../focus-handover.ts';
import { highlightMessages } from '../highlight-messages.ts';
import { HighlightMeta } from '../list/highlight-meta.tsx';
import { ClipTitle } from './clip-title.tsx';
import { HighlightSteps } from './highlight-steps.tsx';

interface HighlightPanelProps {
  highlight: Highlight;
  rough: boolean;
  /** Among those that were not passed over, counted from 1. */
  place: number;
  /**
   * The size of the set that `place` counts in. `HighlightSteps` disables its next button once
   * `place` reaches it.
   */
  count: number;
  picture: ReactNode;
  /** What Clip takes, or what the user has taken already. */
  span: HighlightSpan;
  /** null: the list has no captions. */
  caption: CaptionHandle | null;
  /** It is a clip of the user's already. */
  taken: { readonly title: string; readonly onTitle: (title: string) => void } | null;
  /**
   * Called with nothing: the parent has to know the span and caption that the panel shows at that
   * moment.
   */
  onClip: () => void;
  /** Takes back the Clip that opened this one. */
  onUndo: (() => void) | null;
  /**
   * 1 leads to the next highlight and -1 to the one before. The panel changes only when the parent
   * passes another `highlight`.
   */
  onStep: (direction: 1 | -1) => void;
  onNotAClip: () => void;
  onClose: () => void;
}

/** The highlight that is open, in place of its row: to look at, to put into words, and to take as a clip. */
export function HighlightPanel({ highlight, rough, span, caption, taken, ...props }: HighlightPanelProps) {
  const t = useT();
  const panel = useRef<HTMLElement>(null);
  useFocusHandover(panel, 'first');
  // Measured on the span and not on the highlight, so that the picture and the Clip button name
  // what would really be taken. For a highlight from 90 to 120 with a span from 87 to 130, 43
  // seconds go into the text.
  const duration = captureText(span.end - span.start, t);
  return (
    <section ref={panel} className="sv-hl-panel" aria-label={t(highlightMessages.highlight)}>
      <header>
        <HighlightSteps place={props.place} count={props.count} onStep={props.onStep} />
        <HighlightMeta highlight={highlight} rough={rough} />
        <button
          type="button"
          className="btn sv-quiet sv-icon sv-small"
          data-control="close"
          title={t(commonMessages.close)}
          aria-label={t(commonMessages.close)}
          onClick={props.onClose}
        >
          <Icon name="i-x" />
        </button>
      </header>
      {props.onUndo && (
        <p className="sv-hl-undo">
          <span role="status" className="sv-hl-added">
            <Icon name="i-check" /> {t(highlightMessages.lastAdded)}
          </span>
          <button
            type="button"
            className="btn sv-small"
            title={`${t(shortcutMessages.undo)} (${shownKey('Ctrl+Z')})`}
            onClick={props.onUndo}
          >
            {t(shortcutMessages.undo)}
          </button>
        </p>
      )}
      <div className="sv-hl-shot">
        {props.picture}
        <b>{duration}</b>
      </div>
      {taken ? <ClipTitle {...taken} /> : caption && <CaptionCard caption={caption} />}
      {!taken && caption?.choice && <StyleChoice style={caption.choice.style} onStyle={caption.onStyle} />}
      {taken ? <Added /> : <Actions duration={duration} {...props} />}
    </section>
  );
}

/**
 * The panel spreads all its remaining props into this, and only the two callbacks are picked out.
 * The length comes ready as text, so the button cannot differ from the picture.
 */
function Actions({
  duration,
  onNotAClip,
  onClip,
}: { duration: string } & Pick<HighlightPanelProps, 'onNotAClip' | 'onClip'>) {
  const t = useT();
  const actions = useRef<HTMLElement>(null);
  // The button for Clip and the words in `Added` both carry the `data-control` name `clip`. The
  // two names must stay equal for the one to stand in for the other.
  useFocusHandover(actions, 'same');
  return (
    <footer ref={actions}>
      <button type="button" className="btn" data-control="not-a-clip" onClick={onFirstClick(onNotAClip)}>
        {t(highlightMessages.notAClip)}
      </button>
      <button type="button" className="btn sv-main" data-control="clip" onClick={onFirstClick(onClip)}>
        <Icon name="i-scissors" />
        {t(viewerMessages.clipDuration, { duration })}
      </button>
    </footer>
  );
}

/** Stands where Clip was, and keeps its focus for the next one. */
function Added() {
  const t = useT();
  const words = useRef<HTMLElement>(null);
  // The words have a `tabIndex` of -1, which lets script focus them although they are no stop for
  // the Tab key. Without it a plain span could not take the focus over from the button.
  useFocusHandover(words, 'same');
  return (
    <footer ref={words}>
      <span role="status" tabIndex={-1} data-control="clip" className="sv-hl-added">
        <Icon name="i-check" /> {t(highlightMessages.added)}
      </span>
    </footer>
  );
}

/*
 * Renders the note that follows a dismissed highlight: first the questions with undo and close,
 * then, once the parent sets `thanked`, a short line of thanks in the same frame. Answers from
 * `Asking` go up through `measured`, which records the note's size before the parent hears of
 * them. When `thanked` then arrives, the layout effect uses that size to animate the change into
 * the smaller pill. Both stages close themselves through `useClosing`, with different waits and
 * rules, and the parent decides what closing means.
 */
import './not-a-clip-note.css';
import { type FocusEvent, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { NOT_A_CLIP_COMMENT_MAX } from '../../../../shared/highlights/limits.ts';
import { NOT_A_CLIP_REASONS, type NotAClip } from '../../../../shared/highlights/not-a-clip.ts';
import type { Message } from '../../../../shared/words/message.ts';
import { feedbackMessages } from '../../../frame/feedback/feedback-messages.ts';
import { reducedMotion } from '../../../themes/reduced-motion.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { commonMessages } from '../../../words/common-messages.ts';
import { shortcutMessages } from '../../../words/shortcut-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { useFocusHandover } from '../focus-handover.ts';
import { highlightMessages } from '../highlight-messages.ts';
import { themeEasing } from '../theme-easing.ts';

/**
 * How long the untouched questions stay. The wait runs only while pointer and focus are elsewhere
 * and the comment is empty.
 */
const NOTE_MS = 12_000;
const THANKS_MS = 2500;
const INTO_PILL_MS = 260;

type Reason = NonNullable<NotAClip['reason']>;

/**
 * Typed as a record over `Reason`, so a reason added to the shared list fails type checking until
 * it has a text here.
 */
const REASON_TEXT: Readonly<Record<Reason, Message>> = {
  nothing: highlightMessages.reasonNothing,
  routine: highlightMessages.reasonRoutine,
  edges: highlightMessages.reasonEdges,
  caption: highlightMessages.reasonCaption,
  other: highlightMessages.reasonOther,
};

interface NotAClipNoteProps {
  /** The list has captions, which may be what was wrong. */
  captions: boolean;
  thanked: boolean;
  /**
   * For `other` the comment is null, since the field for it opens only with that press; what is
   * typed there follows through `onSend`.
   */
  onReason: (reason: Reason, comment: string | null) => void;
  /** Tells a comment, if there is one, and ends the asking. */
  onSend: (comment: string | null) => void;
  onUndo: () => void;
  onClose: () => void;
}

/** Says that a highlight is gone, and asks why. */
export function NotAClipNote({ thanked, onClose, ...asking }: NotAClipNoteProps) {
  const t = useT();
  const note = useRef<HTMLFieldSetElement>(null);
  // The note's box just before the latest answer. It is a ref because storing it must not cause a
  // render.
  const size = useRef<DOMRect | null>(null);
  // A layout effect runs once the thanks are in the DOM but before the browser paints, so the
  // small size never flashes up ahead of the animation. Without a measured answer there is nothing
  // to start from, and the note changes without motion.
  useLayoutEffect(() => {
    if (!thanked) return;
    if (size.current && note.current) shrink(note.current, size.current);
  }, [thanked]);
  // While the questions show, this gets null and does nothing, as `Asking` runs its own wait. The
  // thanks go after 2.5 seconds or at the next press, whichever comes first.
  useClosing(thanked ? THANKS_MS : null, onClose, { onPress: true });
  // Wraps a callback so that the size is taken first. Measured afterwards, the note might already
  // hold the thanks, and start and end of the animation would be equal.
  const measured =
    <Values extends unknown[]>(answer: (...values: Values) => void) =>
    (...values: Values) => {
      size.current = note.current?.getBoundingClientRect() ?? null;
      answer(...values);
    };
  return (
    <fieldset
      ref={note}
      className="sv-not-a-clip"
      aria-label={t(highlightMessages.notAClip)}
      data-thanked={thanked ? '' : undefined}
      onWheel={(event) => event.stopPropagation()}
    >
      <span role="status" className="sv-thanks">
        {thanked && t(highlightMessages.notAClipThanks)}
      </span>
      {!thanked && (
        <Asking {...asking} onReason={measured(asking.onReason)} onSend={measured(asking.onSend)} onClose={onClose} />
      )}
    </fieldset>
  );
}

/**
 * The note already has its final size here, so the animation runs from the old box to the present
 * one, say from 320 by 180 to 140 by 40 pixels. Nothing is filled forwards, so the stylesheet's
 * size applies again when it ends.
 */
function shrink(note: HTMLElement, before: DOMRect) {
  if (reducedMotion()) return;
  const { width, height } = note.getBoundingClientRect();
  const sizes = [before, { width, height }].map((size) => ({ width: `${size.width}px`, height: `${size.height}px` }));
  note.animate(sizes, { duration: INTO_PILL_MS, easing: themeEasing('--ease-settle') });
}

function Asking({ captions, onReason, onSend, onUndo, onClose }: Omit<NotAClipNoteProps, 'thanked'>) {
  const t = useT();
  const [comment, setComment] = useState('');
  const [isOther, setIsOther] = useState(false);
  const [isOver, setIsOver] = useState(false);
  const [hasFocus, setHasFocus] = useState(false);
  const box = useRef<HTMLInputElement>(null);
  const asking = useRef<HTMLDivElement>(null);
  useFocusHandover(asking, 'never');
  // Only blanks count as no comment: "  " becomes null, and " dull " becomes "dull".
  const said = comment.trim() || null;
  // The wait begins anew each time the note is left alone.
  useClosing(!isOver && !hasFocus && comment === '' ? NOTE_MS : null, onClose);
  // A reason other than `other` is an answer at once and takes along whatever was typed. The first
  // press on `other` reports the bare reason and opens the field; further presses only bring the
  // focus back, so it is not reported twice.
  const pick = (reason: Reason) => {
    if (reason !== 'other') return onReason(reason, said);
    if (!isOther) onReason(reason, null);
    setIsOther(true);
    // The field is mounted by the render that `setIsOther` asks for, so the ref may still be empty
    // now. Waiting for the next frame gives it time to appear.
    requestAnimationFrame(() => box.current?.focus());
  };
  // Blur bubbles in React, so this also runs when focus moves from one button to another inside.
  // Focus counts as gone only when it lands outside or nowhere, where `relatedTarget` is null.
  const onBlur = ({ currentTarget, relatedTarget }: FocusEvent) =>
    setHasFocus(relatedTarget instanceof Node && currentTarget.contains(relatedTarget));
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only notices whether anybody is there
    <div
      ref={asking}
      onPointerEnter={() => setIsOver(true)}
      onPointerLeave={() => setIsOver(false)}
      onFocus={() => setHasFocus(true)}
      onBlur={onBlur}
    >
      <header>
        <b role="status">{t(highlightMessages.notAClipGone)}</b>
        <button type="button" className="btn sv-glass sv-small" onClick={onUndo}>
          {t(shortcutMessages.undo)}
        </button>
        <button
          type="button"
          className="btn sv-glass sv-icon sv-small"
          title={t(commonMessages.close)}
          aria-label={t(commonMessages.close)}
          onClick={onClose}
        >
          <Icon name="i-x" />
        </button>
      </header>
      <fieldset aria-label={t(highlightMessages.notAClipGone)}>
        {NOT_A_CLIP_REASONS.filter((reason) => captions || reason !== 'caption').map((reason) => (
          <button
            key={reason}
            type="button"
            className={reason === 'other' && isOther ? 'sv-chip on' : 'sv-chip'}
            aria-pressed={reason === 'other' && isOther}
            onClick={() => pick(reason)}
          >
            {t(REASON_TEXT[reason])}
          </button>
        ))}
      </fieldset>
      {isOther && (
        <form
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and load a page.
            event.preventDefault();
            onSend(said);
          }}
        >
          <input
            ref={box}
            className="sv-field"
            dir="auto"
            maxLength={NOT_A_CLIP_COMMENT_MAX}
            placeholder={t(highlightMessages.notAClipComment)}
            aria-label={t(highlightMessages.notAClipComment)}
            value={comment}
            onChange={({ target }) => setComment(target.value)}
            onKeyDown={(event) => {
              // Keeps typed keys from handlers further up. Escape therefore only leaves the field,
              // after which the wait can begin if the comment is empty.
              event.stopPropagation();
              if (event.key === 'Escape') event.currentTarget.blur();
            }}
          />
          <button type="submit" className="btn">
            {t(feedbackMessages.send)}
          </button>
        </form>
      )}
    </div>
  );
}

/** Closes after a time, where one is given; with `onPress` also with the next press anywhere. */
function useClosing(ms: number | null, onClose: () => void, { onPress = false } = {}) {
  // Holds the newest `onClose`, so a parent that passes a new function with each render neither
  // restarts the timer nor gets a stale one called.
  const latest = useRef(onClose);
  useEffect(() => {
    latest.current = onClose;
  });
  // Only a change of `ms` or `onPress` restarts the wait. Going to null clears the timer, and
  // coming back from null starts the full time again.
  useEffect(() => {
    if (ms === null) return;
    const close = () => latest.current();
    const timer = setTimeout(close, ms);
    if (onPress) addEventListener('pointerdown', close);
    // Removing a listener that was never added does nothing, so the cleanup needs no check of
    // `onPress`.
    return () => {
      clearTimeout(timer);
      removeEventListener('pointerdown', close);
    };
  }, [ms, onPress]);
}

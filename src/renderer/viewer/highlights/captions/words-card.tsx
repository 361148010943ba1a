/*
 * Shows words as a button with tools beside it, and swaps the whole for a text box on a press.
 * Each change of the text goes straight to the caller through onChange, so no draft is kept and
 * Escape ends the typing without undoing it. Words that are cut off show in full in a side tip
 * while the pointer is on them.
 */
import './captions.css';
import { type ReactNode, useState } from 'react';
import type { Message } from '../../../../shared/words/message.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { viewerMessages } from '../../viewer-messages.ts';
import { highlightMessages } from '../highlight-messages.ts';
import { isCutOff, SideTip } from '../side-tip.tsx';
import { CAPTION_MOST } from './caption-text.ts';
import { doneOnKey } from './done-on-key.ts';

interface WordsCardProps {
  text: string;
  /** Stands where there are no words. */
  none: Message;
  busy?: boolean;
  onChange: (text: string) => void;
  onDone?: () => void;
  /** Some of the words were copied out of the text box. */
  onCopied?: () => void;
  /** Begins as a text box. */
  typing?: boolean;
  children?: ReactNode;
}

/** Words of a highlight that is open; a press makes them a text box. */
export function WordsCard(props: WordsCardProps) {
  const { text, none, busy = false, onChange, onDone, onCopied, typing = false, children } = props;
  const t = useT();
  // The prop counts only when the card is mounted; later changes to it neither open nor close the
  // text box.
  const [isTyping, setIsTyping] = useState(typing);
  /** Its words, where they don't all show. */
  const [cutOff, setCutOff] = useState<HTMLElement | null>(null);
  if (isTyping) {
    return (
      <textarea
        className="sv-field sv-words-typed"
        rows={2}
        dir="auto"
        // biome-ignore lint/a11y/noAutofocus: the user has just asked for it
        autoFocus
        spellCheck={false}
        maxLength={CAPTION_MOST}
        data-control="caption"
        aria-label={t(highlightMessages.caption)}
        placeholder={t(viewerMessages.clipNote)}
        value={text}
        onChange={({ target }) => onChange(target.value)}
        onKeyDown={doneOnKey}
        onCopy={() => text.trim() && onCopied?.()}
        onBlur={() => {
          // Enter and Escape come here too, as doneOnKey only takes the focus away. This is the
          // one place where typing ends.
          setIsTyping(false);
          onDone?.();
        }}
      />
    );
  }
  const edit = () => {
    // The button that the tip is anchored to goes away with the switch to the text box, perhaps
    // without a pointerleave; a kept anchor would bring the tip back on a removed element.
    setCutOff(null);
    setIsTyping(true);
  };
  return (
    <div className="sv-inset sv-words-card" aria-busy={busy}>
      <button
        type="button"
        dir="auto"
        data-none={text.trim() ? undefined : ''}
        data-control="caption"
        onClick={edit}
        onPointerEnter={({ currentTarget }) => setCutOff(isCutOff(currentTarget) ? currentTarget : null)}
        onPointerLeave={() => setCutOff(null)}
      >
        {text.trim() ? text : t(none)}
      </button>
      <span className="sv-caption-tools">
        {children}
        <button
          type="button"
          className="btn sv-quiet sv-icon sv-small"
          title={t(highlightMessages.editCaption)}
          aria-label={t(highlightMessages.editCaption)}
          onClick={edit}
        >
          <Icon name="i-edit" />
        </button>
      </span>
      {cutOff && <SideTip anchor={cutOff}>{text}</SideTip>}
    </div>
  );
}

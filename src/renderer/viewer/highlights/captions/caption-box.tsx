import './captions.css';
import { useState } from 'react';
import { useT } from '../../../words/use-t.ts';
import { highlightMessages } from '../highlight-messages.ts';
import { type CaptionHandle, isBeingWritten } from './caption-handle.ts';
import { noCaptionText } from './caption-notes.ts';
import { CAPTION_MOST } from './caption-text.ts';
import { doneOnKey } from './done-on-key.ts';
import { WritingLines } from './writing-lines.tsx';

interface CaptionBoxProps {
  caption: CaptionHandle;
  /** The box is pointed at or no longer: its words may not all show. */
  onPeek: (box: HTMLElement | null) => void;
}

/** A caption in its row of the list, to be typed over right there. */
export function CaptionBox({ caption, onPeek }: CaptionBoxProps) {
  const t = useT();
  const { status, text, isEdited, onEdit, onCopied } = caption;
  const [isTyping, setIsTyping] = useState(false);
  if (status === 'off' && !isEdited) return null;
  if (isBeingWritten(caption) && !isTyping) return <WritingLines lines={3} onPress={() => setIsTyping(true)} />;
  return (
    <textarea
      className="sv-caption-box"
      aria-busy={caption.isRewriting}
      rows={2}
      dir="auto"
      // biome-ignore lint/a11y/noAutofocus: the user has just asked for it
      autoFocus={isTyping}
      spellCheck={false}
      maxLength={CAPTION_MOST}
      aria-label={t(highlightMessages.caption)}
      placeholder={t(noCaptionText(caption))}
      value={text}
      onChange={({ target }) => onEdit(target.value)}
      onKeyDown={doneOnKey}
      onCopy={() => text.trim() && onCopied()}
      onPointerEnter={({ currentTarget }) => onPeek(currentTarget)}
      onPointerLeave={() => onPeek(null)}
      onFocus={() => onPeek(null)}
      onBlur={({ currentTarget }) => {
        currentTarget.scrollTop = 0;
        setIsTyping(false);
      }}
    />
  );
}

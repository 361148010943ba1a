import { type ClipboardEvent, useEffect, useRef, useState } from 'react';
import { useT } from '../../../words/use-t.ts';
import { viewerMessages } from '../../viewer-messages.ts';

const TITLE_MOST = 200;

interface MomentTitleProps {
  title: string;
  onFocus: () => void;
  onTitle: (text: string) => void;
}

/** One line of words that may need two to show. */
export function MomentTitle({ title, onFocus, onTitle }: MomentTitleProps) {
  const t = useT();
  const [typed, setTyped] = useState<string | null>(null);
  const latest = useRef({ typed, title, onTitle });
  useEffect(() => {
    latest.current = { typed, title, onTitle };
  });
  const hand = () => {
    const { typed: text, title: before, onTitle: tell } = latest.current;
    if (text !== null && text !== before) tell(text);
  };
  // A screen that is left while the user types keeps the words too.
  const [handOnce] = useState(() => hand);
  useEffect(() => handOnce, [handOnce]);

  const paste = (event: ClipboardEvent<HTMLTextAreaElement>) => {
    const text = event.clipboardData.getData('text/plain');
    if (!/[\r\n]/.test(text)) return;
    event.preventDefault();
    const { selectionStart, selectionEnd, value, maxLength } = event.currentTarget;
    const line = text.replace(/[\r\n]+$/, '').replace(/\s*[\r\n]+\s*/g, ' ');
    setTyped((value.slice(0, selectionStart) + line + value.slice(selectionEnd)).slice(0, maxLength));
  };
  return (
    <textarea
      rows={1}
      dir="auto"
      maxLength={TITLE_MOST}
      title={typed === null ? title : undefined}
      placeholder={t(viewerMessages.clipNote)}
      aria-label={t(viewerMessages.clipNote)}
      value={typed ?? title}
      onFocus={onFocus}
      onChange={({ target }) => setTyped(target.value.replace(/[\r\n]+/g, ' '))}
      onPaste={paste}
      onKeyDown={(event) => {
        if (event.key !== 'Enter' && event.key !== 'Escape') return;
        event.preventDefault();
        event.stopPropagation();
        event.currentTarget.blur();
      }}
      onBlur={({ currentTarget }) => {
        currentTarget.scrollTop = 0;
        hand();
        setTyped(null);
      }}
    />
  );
}

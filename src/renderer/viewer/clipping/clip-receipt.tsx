import './clip-receipt.css';
import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import type { AppSettings } from '../../../shared/settings/app-settings.ts';
import { Icon } from '../../widgets/icon.tsx';
import { useRenaming } from '../../widgets/rename-field.tsx';
import type { ToastNote } from '../../widgets/toast.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { viewerMessages } from '../viewer-messages.ts';
import { clippingMessages } from './clipping-messages.ts';

const NOTE_MOST = 200;
const PICTURES = 3;

export interface ClipReceiptInfo {
  /** A new key is another receipt. */
  key: number;
  /** The length in words. */
  duration: string;
  /** How many streams the clips show. */
  povs: number;
  /** Pictures of the clips, as addresses. */
  frames: readonly string[];
  /** Whom a note goes to; nobody, and there is none to type. */
  clipIds: readonly string[];
  /** Clips saved. */
  count?: number;
  action: ToastNote['action'];
}

interface ClipReceiptProps {
  receipt: ClipReceiptInfo;
  look: AppSettings['clipReceiptLook'];
  /** Milliseconds; null stays until the user closes it. */
  stays: number | null;
  onDone: () => void;
}

/** Says that a clip is saved, and takes a note on it. Its time rests while the pointer or the keyboard is in it. */
export function ClipReceipt({ receipt, look, stays, onDone }: ClipReceiptProps) {
  const t = useT();
  const { duration, povs, frames, clipIds, count = 1, action } = receipt;
  const [isHovered, setIsHovered] = useState(false);
  const [hasFocus, setHasFocus] = useState(false);
  const { isRenaming: isTyping, takesKeyboard, rename, endRenaming } = useRenaming();
  const [typed, setTyped] = useState('');
  const saveNote = useNote(clipIds, typed);
  const done = useRef(onDone);
  useEffect(() => {
    done.current = onDone;
  });
  useEffect(() => {
    if (stays === null || isHovered || isTyping || hasFocus) return;
    const timer = setTimeout(() => done.current(), stays);
    return () => clearTimeout(timer);
  }, [stays, isHovered, isTyping, hasFocus]);

  const leave = (byKey: boolean) => {
    saveNote();
    endRenaming(byKey);
  };
  const onKeyDown = (event: KeyboardEvent) => {
    event.stopPropagation();
    if (event.key !== 'Enter' && event.key !== 'Escape') return;
    // Else Enter would also press the button that gets the keyboard back.
    event.preventDefault();
    leave(true);
  };
  const views = t(clippingMessages.povs, { count: povs });
  const summary =
    povs > 1 ? t(clippingMessages.saved, { duration, name: views }) : t(clippingMessages.savedLength, { duration });
  const noteLabel = t(typed.trim() ? clippingMessages.editNote : clippingMessages.addNote);
  return (
    <section
      className="sv-receipt"
      aria-label={summary}
      data-look={look}
      onPointerEnter={() => setIsHovered(true)}
      onPointerLeave={() => setIsHovered(false)}
      // Getting the keyboard back after a note is no visit.
      onFocus={({ relatedTarget }) => setHasFocus(relatedTarget !== null)}
      onBlur={({ relatedTarget, currentTarget }) => {
        if (!currentTarget.contains(relatedTarget)) setHasFocus(false);
      }}
    >
      <span className="sv-receipt-pictures">
        {frames.length ? (
          frames.slice(0, PICTURES).map((frame) => <img key={frame} src={frame} alt="" />)
        ) : (
          <Icon name="i-check" />
        )}
      </span>
      {isTyping ? (
        <input
          // biome-ignore lint/a11y/noAutofocus: the user has just asked for it
          autoFocus
          className="sv-field"
          dir="auto"
          maxLength={NOTE_MOST}
          placeholder={t(viewerMessages.clipNote)}
          aria-label={t(viewerMessages.clipNote)}
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
          onKeyDown={onKeyDown}
          onBlur={() => leave(false)}
        />
      ) : (
        <span className="sv-receipt-words" role="status">
          <b>{t(clippingMessages.clipsSaved, { count })}</b>
          <span className="sv-note" dir="auto">
            {typed.trim() || (povs > 1 ? `${duration} · ${views}` : duration)}
          </span>
        </span>
      )}
      <span className="sv-receipt-buttons">
        {action && !isTyping && (
          <button type="button" className="btn sv-main sv-small" onClick={action.run}>
            {action.icon && <Icon name={action.icon} />}
            {action.label}
          </button>
        )}
        {clipIds.length > 0 && !isTyping && (
          <button
            type="button"
            className="btn sv-quiet sv-icon sv-small"
            title={noteLabel}
            aria-label={noteLabel}
            // biome-ignore lint/a11y/noAutofocus: the note's field had the keyboard, and this takes its place
            autoFocus={takesKeyboard}
            onClick={rename}
          >
            <Icon name="i-edit" />
          </button>
        )}
        <button
          type="button"
          className="btn sv-quiet sv-icon sv-small"
          aria-label={t(commonMessages.close)}
          onClick={onDone}
        >
          <Icon name="i-close" />
        </button>
      </span>
    </section>
  );
}

/** Saves the typed note when asked to, and when the receipt goes. */
function useNote(clipIds: readonly string[], typed: string) {
  const latest = useRef(typed);
  const saved = useRef('');
  useEffect(() => {
    latest.current = typed;
  }, [typed]);
  const [save] = useState(() => () => {
    const note = latest.current.trim();
    if (note === saved.current || !clipIds.length) return;
    saved.current = note;
    strovia.setClipNote([...clipIds], note).catch((error) => console.error('[clips] a note was not kept', error));
  });
  useEffect(() => save, [save]);
  return save;
}

import './toast.css';
import { useEffect, useLayoutEffect, useRef } from 'react';
import { GetHelp } from '../words/get-help.tsx';
import { shortcutMessages } from '../words/shortcut-messages.ts';
import { useT } from '../words/use-t.ts';
import { Icon } from './icon.tsx';
import { leaveGracefully } from './leave-gracefully.ts';
import { useUndoKey } from './use-undo-key.ts';

const SHOWN_MS = 4000;
const FAILED_MS = 8000;

export interface ToastNote {
  /** A new key starts the time anew. */
  key: number;
  text: string;
  failed?: boolean;
  action?: { label: string; icon?: string; run: () => void } | null;
  /** Takes back what the note tells of, by its button or by Ctrl+Z. */
  undo?: () => void;
}

interface ToastProps {
  note: ToastNote;
  onDone: () => void;
  /** How long it stays, in milliseconds; null stays until its owner takes it away. */
  stays?: number | null;
}

/** A short note on what has just happened, with what can be done about it. Its owner says where it stands. */
export function Toast({ note, onDone, stays = note.failed ? FAILED_MS : SHOWN_MS }: ToastProps) {
  const t = useT();
  const action: ToastNote['action'] = note.undo ? { label: t(shortcutMessages.undo), run: note.undo } : note.action;
  const toast = useRef<HTMLDivElement>(null);
  const done = useRef(onDone);
  useEffect(() => {
    done.current = onDone;
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new key starts the time anew
  useEffect(() => {
    if (stays === null) return;
    const timer = setTimeout(() => done.current(), stays);
    return () => clearTimeout(timer);
  }, [note.key, stays]);

  useUndoKey(note.undo);

  useLayoutEffect(() => {
    const element = toast.current;
    return () =>
      leaveGracefully(element, {
        keyframes: [
          { opacity: 1, scale: 1 },
          { opacity: 0, scale: 0.97 },
        ],
        duration: 160,
      });
  }, []);

  return (
    <div ref={toast} role="status" className={note.failed ? 'sv-toast sv-failed' : 'sv-toast'}>
      <span>
        {note.text} {note.failed && <GetHelp />}
      </span>
      {action && (
        <button type="button" className="btn sv-small sv-quiet" onClick={action.run}>
          {action.icon && <Icon name={action.icon} />}
          {action.label}
        </button>
      )}
    </div>
  );
}

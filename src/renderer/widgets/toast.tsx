import './toast.css';
import { useEffect, useLayoutEffect, useRef } from 'react';
import { GetHelp } from '../words/get-help.tsx';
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
  action?: {
    label: string;
    icon?: string;
    /** Ctrl+Z does it too. */
    undoes?: true;
    run: () => void;
  } | null;
}

interface ToastProps {
  note: ToastNote;
  onDone: () => void;
  /** How long it stays, in milliseconds; null stays until its owner takes it away. */
  stays?: number | null;
}

/** A short note on what has just happened, with what can be done about it. Its owner says where it stands. */
export function Toast({ note, onDone, stays = note.failed ? FAILED_MS : SHOWN_MS }: ToastProps) {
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

  useUndoKey(note.action?.undoes ? note.action.run : undefined);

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
      {note.action && (
        <button type="button" className="btn sv-small sv-quiet" onClick={note.action.run}>
          {note.action.icon && <Icon name={note.action.icon} />}
          {note.action.label}
        </button>
      )}
    </div>
  );
}

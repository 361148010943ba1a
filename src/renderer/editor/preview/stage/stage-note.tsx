/*
 * Two cards for work on the preview: a status that waits before it appears, and an alert that
 * offers another try. Neither knows what the work is; the caller passes the text and mounts the
 * card only while it applies.
 */
import { useTakingLong, useToolsWhy } from '../../../frame/tools-wait.ts';
import { commonMessages } from '../../../words/common-messages.ts';
import { GetHelp } from '../../../words/get-help.tsx';
import { useT } from '../../../words/use-t.ts';

/** Tells of work that FFmpeg does for the preview, once it has lasted for a moment. */
export function BusyNote({ text, after }: { text: string; after: number }) {
  // The wait is counted from mounting, since the flag is fixed to true.
  const isLong = useTakingLong(true, after);
  const why = useToolsWhy(useT(), true, ['ffmpeg']);
  if (!isLong) return null;
  return (
    <div className="sv-card sv-status" role="status">
      <i className="sv-spinner" />
      <span>{why?.text ?? text}</span>
      {why?.stopped && <GetHelp />}
    </div>
  );
}

interface FailedNoteProps {
  text: string;
  /**
   * Adds the way to get help after the retry button.
   */
  hasHelp?: boolean;
  onTryAgain: () => void;
}

export function FailedNote({ text, hasHelp, onTryAgain }: FailedNoteProps) {
  const t = useT();
  return (
    <div className="sv-card" role="alert">
      <span>{text}</span>
      <button type="button" className="btn sv-small" onClick={onTryAgain}>
        {t(commonMessages.tryAgain)}
      </button>
      {hasHelp && <GetHelp />}
    </div>
  );
}

import './feedback.css';
import { useEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { FeedbackDialog } from './feedback-dialog.tsx';
import { feedbackMessages } from './feedback-messages.ts';

const SENT_MS = 3000;

/** Until then every feedback button says that the feedback was sent, also on the next screen. */
let sentUntil = 0;

export function FeedbackButton({ screen }: { screen: string }) {
  const t = useT();
  /** The open dialog, told from an earlier one whose feedback is still on its way. */
  const [dialog, setDialog] = useState<number>();
  const [sent, setSent] = useState(() => Date.now() < sentUntil);

  useEffect(() => {
    if (!sent) return;
    const timer = setTimeout(() => setSent(false), sentUntil - Date.now());
    return () => clearTimeout(timer);
  }, [sent]);

  return (
    <>
      <button
        type="button"
        className={sent ? 'btn sv-quiet feedback-button sent' : 'btn sv-quiet feedback-button'}
        title={t(feedbackMessages.sendFeedback)}
        onClick={() => setDialog(Date.now())}
      >
        <span aria-hidden={sent}>
          <Icon name="ph-chat-circle-dots-fill" />
          <span className="sv-word">{t(feedbackMessages.sendFeedback)}</span>
        </span>
        <span aria-hidden={!sent}>
          <Icon name="i-check" />
          <span className="sv-word">{t(feedbackMessages.sent)}</span>
        </span>
      </button>
      {dialog &&
        // Not in the bar, which fits itself anew whenever anything in it changes.
        createPortal(
          <FeedbackDialog
            key={dialog}
            screen={screen}
            onClose={() => setDialog(undefined)}
            onSent={() => {
              sentUntil = Date.now() + SENT_MS;
              setSent(true);
              setDialog((now) => (now === dialog ? undefined : now));
            }}
          />,
          document.body,
        )}
    </>
  );
}

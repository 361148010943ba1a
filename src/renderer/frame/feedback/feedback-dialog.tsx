/*
 * Shows the form in which a user writes feedback, adds pictures and sends both to the main
 * process. The text, the pictures and the last problem live as long as the dialog, so a failed
 * attempt leaves them in place for another try. A successful one is told to the parent through
 * onSent, and it's the parent that takes the dialog away.
 */
import './feedback.css';
import { useState } from 'react';
import { hasFeedback, MAX_FEEDBACK_CHARS, MAX_FEEDBACK_PICTURES } from '../../../shared/system/feedback-limits.ts';
import { useAppInfo } from '../../stores/app-info.ts';
import { knownGpuRenderer } from '../../stores/gpu-renderer.ts';
import { Icon } from '../../widgets/icon.tsx';
import { Modal } from '../../widgets/modal.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { keyboard } from '../keyboard.ts';
import { feedbackMessages } from './feedback-messages.ts';
import { useFeedbackPictures } from './feedback-pictures.ts';

/**
 * Each value is also a key of feedbackMessages, from which the alert takes its text; a new one
 * needs a message there.
 */
type Problem = 'offline' | 'failed';

/**
 * Resolves to undefined on success and to the problem otherwise. A rejected call is caught here,
 * so submit needs no catch of its own and gets to enable the button again.
 */
async function send(message: string, pictures: Uint8Array[], screen: string): Promise<Problem | undefined> {
  try {
    const answer = await strovia.sendFeedback({ message, pictures, screen, gpu: knownGpuRenderer() });
    if (answer.ok) return undefined;
    // Any reason other than being offline is shown as the general failure.
    return answer.reason === 'offline' ? 'offline' : 'failed';
  } catch {
    // A rejected call carries no reason of the kind above, so the browser's own view of the
    // connection decides.
    return navigator.onLine ? 'failed' : 'offline';
  }
}

interface FeedbackDialogProps {
  screen: string;
  onClose: () => void;
  onSent: () => void;
}

export function FeedbackDialog({ screen, onClose, onSent }: FeedbackDialogProps) {
  const t = useT();
  const communityLink = useAppInfo()?.helpLink;
  const [message, setMessage] = useState('');
  const [sending, setSending] = useState(false);
  const [problem, setProblem] = useState<Problem>();
  const { pictures, pick, remove } = useFeedbackPictures(() => setProblem(undefined));

  const submit = async () => {
    // Disables Send, so that a second press can't send the same feedback twice. Cancel stays
    // usable, but closing the dialog doesn't stop a call that is under way.
    setSending(true);
    setProblem(undefined);
    // Sends the text and pictures as they were at the press; what is typed while the call runs
    // isn't part of it.
    const failure = await send(
      message,
      pictures.map(({ bytes }) => bytes),
      screen,
    );
    setSending(false);
    // Also runs when the dialog was closed in the meantime, so onSent can come after onClose and
    // the parent has to cope with that order.
    if (failure) setProblem(failure);
    else onSent();
  };

  return (
    <Modal
      className="feedback-dialog"
      title={t(feedbackMessages.sendFeedback)}
      onClose={onClose}
      footer={
        <>
          {communityLink && (
            <a className="btn sv-quiet" href={communityLink} target="_blank" rel="noreferrer">
              <Icon name="brand-discord" />
              {t(feedbackMessages.joinDiscord)}
            </a>
          )}
          <button type="button" className="btn" onClick={onClose}>
            {t(commonMessages.cancel)}
          </button>
          <button
            type="button"
            className="btn sv-main"
            disabled={sending || !hasFeedback(message, pictures.length)}
            onClick={submit}
          >
            {t(feedbackMessages.send)}
          </button>
        </>
      }
    >
      <textarea
        className="sv-field feedback-text"
        data-autofocus
        maxLength={MAX_FEEDBACK_CHARS}
        placeholder={t(feedbackMessages.placeholder)}
        aria-label={t(feedbackMessages.sendFeedback)}
        value={message}
        onChange={(event) => {
          setMessage(event.target.value);
          // The problem belongs to the last attempt, so its alert goes as soon as the text is
          // edited.
          setProblem(undefined);
        }}
      />
      <fieldset aria-label={t(feedbackMessages.pictures)}>
        <span className="sv-label">{t(feedbackMessages.pictures)}</span>
        <div className="sv-pictures">
          {pictures.map(({ id, url }) => (
            <div key={id} style={{ backgroundImage: `url("${url}")` }}>
              <button
                type="button"
                className="btn sv-glass sv-icon"
                aria-label={t(feedbackMessages.removePicture)}
                title={t(feedbackMessages.removePicture)}
                onClick={() => remove(id)}
              >
                <Icon name="i-close" />
              </button>
            </div>
          ))}
          {pictures.length < MAX_FEEDBACK_PICTURES && (
            <button
              type="button"
              aria-label={t(feedbackMessages.addPictures, { keyboard })}
              title={t(feedbackMessages.addPictures, { keyboard })}
              onClick={pick}
            >
              <Icon name="i-plus" />
            </button>
          )}
        </div>
      </fieldset>
      {problem && (
        <p role="alert" className="sv-problem">
          {t(feedbackMessages[problem])}
        </p>
      )}
    </Modal>
  );
}

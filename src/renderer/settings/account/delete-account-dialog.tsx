/*
 * Asks for the account's name, and sends the deletion when what was typed matches it. The typed
 * text, whether a request is under way and the last failure are kept as state, and the button, the
 * field and the alert are all worked out from them. A failed try unlocks the form for another one,
 * while a successful one leaves it locked.
 */
import './delete-account-dialog.css';
import { type FormEvent, useId, useState } from 'react';
import type { AccountUser } from '../../../shared/sign-in/sign-in-status.ts';
import { typedUsername, usernameKey } from '../../../shared/sign-in/username.ts';
import { type FailureReason, failureSentence } from '../../../shared/words/failure.ts';
import { Modal } from '../../widgets/modal.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { GetHelp } from '../../words/get-help.tsx';
import { useT } from '../../words/use-t.ts';
import { accountSectionMessages } from './account-section-messages.ts';

interface DeleteAccountDialogProps {
  user: AccountUser;
  onClose: () => void;
}

/**
 * The typed text and the account's own name go through the same two steps, so they are compared in
 * the same form and not letter by letter as they stand.
 */
const sameName = (text: string) => usernameKey(typedUsername(text));

/** Deletes the account once its name is typed. The dialog goes away with the account. */
export function DeleteAccountDialog({ user, onClose }: DeleteAccountDialogProps) {
  const t = useT();
  // The submit button sits in the footer, outside the form element. This id, given to both, is
  // what makes the button submit the form.
  const form = useId();
  const fieldId = useId();
  const [typed, setTyped] = useState('');
  const [isDeleting, setIsDeleting] = useState(false);
  const [problem, setProblem] = useState<FailureReason | null>(null);
  // Someone without a username types their display name instead. The label shows this same value,
  // so what is asked for is what is compared.
  const name = user.username ?? user.name;
  // The first check keeps an untouched field from counting as a match if the account's name also
  // came down to an empty key.
  const matches = sameName(typed) !== '' && sameName(typed) === sameName(name);

  const remove = async (event: FormEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault();
    // Repeats the condition that disables the button, so the handler holds to it however it is
    // called.
    if (!matches || isDeleting) return;
    setIsDeleting(true);
    setProblem(null);
    // A rejected call is turned into the same shape as a refused one, so both take the path below.
    // `as const` keeps `ok` as the literal `false`, by which the check on `answer.ok` tells the
    // two kinds of answer apart.
    const answer = await strovia.signInDeleteAccount().catch(() => ({ ok: false, reason: 'unknown' }) as const);
    // `isDeleting` stays true on purpose of this early return: the field and the button remain
    // locked until the dialog is taken away with the signed-in rows.
    if (answer.ok) return;
    setIsDeleting(false);
    setProblem(answer.reason);
  };
  // Not every reason has a sentence of its own. Without one, the alert falls back to the general
  // message with a way to get help.
  const sentence = failureSentence(problem);

  return (
    <Modal
      title={t(accountSectionMessages.deleteTitle)}
      onClose={onClose}
      footer={
        <>
          <button type="button" className="btn" onClick={onClose}>
            {t(commonMessages.cancel)}
          </button>
          <button type="submit" form={form} className="btn sv-danger" disabled={!matches || isDeleting}>
            {t(isDeleting ? accountSectionMessages.deleting : accountSectionMessages.deleteAccount)}
          </button>
        </>
      }
    >
      <form id={form} className="sv-delete-account" onSubmit={remove}>
        <p>{t(accountSectionMessages.deleteGoes)}</p>
        <ul>
          <li>{t(accountSectionMessages.deleteGoesAccount, { who: user.username ? `@${user.username}` : name })}</li>
          <li>{t(accountSectionMessages.deleteGoesLogins)}</li>
          <li>{t(accountSectionMessages.deleteGoesSynced)}</li>
        </ul>
        <p>{t(accountSectionMessages.deleteStays)}</p>
        <label htmlFor={fieldId}>
          {t.rich(accountSectionMessages.deleteTypeToConfirm, { username: name, b: (words) => <b>{words}</b> })}
        </label>
        <input
          id={fieldId}
          className="sv-field"
          data-autofocus
          autoComplete="off"
          spellCheck={false}
          maxLength={100}
          disabled={isDeleting}
          value={typed}
          onChange={(event) => setTyped(event.target.value)}
        />
        {problem && (
          <p role="alert" className="sv-problem">
            {sentence ? (
              t(sentence)
            ) : (
              <>
                {t(accountSectionMessages.deleteFailed)} <GetHelp />
              </>
            )}
          </p>
        )}
      </form>
    </Modal>
  );
}

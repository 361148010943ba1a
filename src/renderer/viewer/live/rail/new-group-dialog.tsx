/*
 * Lets the user name a group, tick its streamers and save it to the accounts. The group is tried
 * out on each render, and that one outcome both enables the button and supplies what is saved on
 * submit, so the two cannot disagree.
 */
import { type FormEvent, useId, useState } from 'react';
import type { Streamer } from '../../../../shared/accounts/accounts-document.ts';
import { makeWatchGroup } from '../../../../shared/accounts/watch-groups.ts';
import { newId } from '../../../frame/new-id.ts';
import { currentAccounts, saveAccounts } from '../../../stores/accounts-mirror.ts';
import { StreamerChecklist } from '../../../streamers/streamer-checklist.tsx';
import { Modal } from '../../../widgets/modal.tsx';
import { useT } from '../../../words/use-t.ts';
import { railMessages } from './rail-messages.ts';

interface NewGroupDialogProps {
  streamers: readonly Streamer[];
  /** Who is open now: most groups are made of those. */
  picked: readonly string[];
  onClose: () => void;
}

/** Streamers who are to open together. */
export function NewGroupDialog({ streamers, picked: first, onClose }: NewGroupDialogProps) {
  const t = useT();
  // The submit button stands in the modal's footer, outside the form, and is tied to it by this
  // id.
  const form = useId();
  const [name, setName] = useState('');
  // The open streams are just the starting choice: if others open while the dialog stands, the
  // user's ticks stay as they are.
  const [picked, setPicked] = useState(first);
  const accounts = currentAccounts();
  // Nothing is saved by this. Without accounts the outcome is empty, which disables the button
  // just as a refused group does. The id is new on each render, and the one from the latest render
  // goes into the saved group.
  const outcome = accounts && makeWatchGroup(accounts, { id: newId(), name, streamerIds: [...picked] });
  const create = (event: FormEvent) => {
    // Otherwise the browser would submit the form itself and load the page anew.
    event.preventDefault();
    if (!outcome?.ok) return;
    // The dialog closes at once and does not wait for the save to finish.
    void saveAccounts(outcome.accounts);
    onClose();
  };
  return (
    <Modal
      title={t(railMessages.newGroup)}
      className="sv-new-group"
      onClose={onClose}
      footer={
        <>
          <p className="sv-note">
            {picked.length ? t(railMessages.picked, { count: picked.length }) : t(railMessages.noPicked)}
          </p>
          <button type="submit" form={form} className="btn sv-main" disabled={!outcome?.ok}>
            {t(railMessages.createGroup)}
          </button>
        </>
      }
    >
      <form id={form} onSubmit={create}>
        <input
          className="sv-field"
          data-autofocus
          dir="auto"
          maxLength={60}
          placeholder={t(railMessages.groupName)}
          aria-label={t(railMessages.groupName)}
          value={name}
          onChange={({ target }) => setName(target.value)}
        />
        <StreamerChecklist streamers={streamers} picked={picked} onChange={setPicked} />
      </form>
    </Modal>
  );
}

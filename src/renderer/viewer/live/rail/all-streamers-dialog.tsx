/*
 * Shows the whole list of streamers in a modal with a search field, a count of who is live and a
 * button that leads to adding more. The live status feeds the count here, while the list below
 * sorts and draws the streamers from the same stores by itself. Opening a stream from the list
 * closes the dialog.
 */
import { useState } from 'react';
import type { Streamer } from '../../../../shared/accounts/accounts-document.ts';
import { useLiveCheck, useLiveStatus } from '../../../stores/live-status-mirror.ts';
import { ManageStreamersDialog } from '../../../streamers/manage-streamers-dialog.tsx';
import { matches, sortStreamers } from '../../../streamers/sort-streamers.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { Modal } from '../../../widgets/modal.tsx';
import { SearchField } from '../../../widgets/search-field.tsx';
import { streamMessages } from '../../../words/stream-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { railMessages } from './rail-messages.ts';
import { StreamerList } from './streamer-list.tsx';

/** Everybody in the list, with room to look around. */
export function AllStreamersDialog({ streamers, onClose }: { streamers: readonly Streamer[]; onClose: () => void }) {
  const t = useT();
  const status = useLiveStatus();
  const check = useLiveCheck();
  const [typed, setTyped] = useState('');
  // The dialog for adding is drawn beside the modal, not in place of it, so what was typed here is
  // still there once that one closes.
  const [isAdding, setIsAdding] = useState(false);
  const { favourites, live, offline } = sortStreamers(streamers, { status, check }, 'viewers', t.language);
  // Counted over the whole list, whatever is typed. Someone without a status entry is not counted
  // as offline, nor are the unchecked counted at all, so the two numbers may add up to less than
  // the list.
  const counts = { live: favourites.length + live.length, offline: offline.filter(({ id }) => status?.[id]).length };
  const found = streamers.filter((streamer) => matches(streamer, typed));
  return (
    <>
      <Modal
        title={t(railMessages.allStreamers)}
        subtitle={t(railMessages.liveOffline, counts)}
        className="sv-all-streamers"
        onClose={onClose}
        footer={
          <button type="button" className="btn" onClick={() => setIsAdding(true)}>
            <Icon name="i-plus" />
            {t(railMessages.addStreamer)}
          </button>
        }
      >
        <SearchField label={t(streamMessages.searchStreamers)} data-autofocus value={typed} onChange={setTyped} />
        <StreamerList streamers={found} order="viewers" found={typed.trim() !== ''} onWatch={onClose} />
        {found.length === 0 && <p className="sv-note sv-rail-wait">{t(streamMessages.noMatch)}</p>}
      </Modal>
      {isAdding && <ManageStreamersDialog onClose={() => setIsAdding(false)} />}
    </>
  );
}

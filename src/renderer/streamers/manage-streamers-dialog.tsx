/*
 * Frames the streamer lists in a modal with a single button to finish. That button and the modal's
 * own closing share one handler, and there is nothing to save or undo on the way out, as the lists
 * store changes themselves.
 */
import './manage-streamers-dialog.css';
import { Modal } from '../widgets/modal.tsx';
import { commonMessages } from '../words/common-messages.ts';
import { useT } from '../words/use-t.ts';
import { ImportStreamers } from './import/import-streamers.tsx';
import { streamerMessages } from './streamer-messages.ts';

/** Every tick is stored at once. */
export function ManageStreamersDialog({ onClose }: { onClose: () => void }) {
  const t = useT();
  return (
    <Modal
      title={t(streamerMessages.manageStreamers)}
      className="sv-manage-streamers"
      onClose={onClose}
      footer={
        <button type="button" className="btn sv-main" onClick={onClose}>
          {t(commonMessages.done)}
        </button>
      }
    >
      <ImportStreamers />
    </Modal>
  );
}

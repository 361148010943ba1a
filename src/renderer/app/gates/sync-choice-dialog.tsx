import './sync-choice-dialog.css';
import { useState } from 'react';
import type { SyncChoice } from '../../../bridge/channels/sync.ts';
import type { SetupCounts } from '../../../shared/sync/sync-status.ts';
import { Modal } from '../../widgets/modal.tsx';
import { useT } from '../../words/use-t.ts';
import { syncChoiceMessages } from './sync-choice-messages.ts';

interface SyncChoiceDialogProps {
  computer: SetupCounts;
  account: SetupCounts;
}

/** An account's first sync on a computer that has a setup already: the dialog goes once the sync goes on. */
export function SyncChoiceDialog({ computer, account }: SyncChoiceDialogProps) {
  const t = useT();
  const [chosen, setChosen] = useState(false);
  const choice = (setup: SyncChoice) => ({
    type: 'button' as const,
    disabled: chosen,
    onClick: () => {
      setChosen(true);
      strovia.syncChoose(setup).catch((error) => {
        console.error("[sync] the choice didn't arrive", error);
        setChosen(false);
      });
    },
  });
  return (
    <Modal
      title={t(syncChoiceMessages.title)}
      className="sv-sync-choice"
      required
      footer={
        <>
          <button className="btn" {...choice('computer')}>
            {t(syncChoiceMessages.computers)}
          </button>
          <button className="btn" {...choice('account')}>
            {t(syncChoiceMessages.accounts)}
          </button>
          <button className="btn sv-main" {...choice('both')}>
            {t(syncChoiceMessages.both)}
          </button>
        </>
      }
    >
      <dl className="sv-setups">
        <div className="sv-inset">
          <dt>{t(syncChoiceMessages.computer)}</dt>
          <dd className="sv-note">{t(syncChoiceMessages.counts, computer)}</dd>
        </div>
        <div className="sv-inset">
          <dt>{t(syncChoiceMessages.account)}</dt>
          <dd className="sv-note">{t(syncChoiceMessages.counts, account)}</dd>
        </div>
      </dl>
    </Modal>
  );
}

import { type RenderAlert, removeAlert } from '../../frame/alert-store.ts';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { queueMessages } from '../queue-messages.ts';
import { useJobAccounts } from './destinations.ts';
import { JobAvatar } from './job-avatar.tsx';
import { RowButton } from './job-parts.tsx';

/** A render that is no job yet, and what its clip waits for. */
export function UnfinishedClip({ render: { id, title, streamerId, waiting } }: { render: RenderAlert }) {
  const t = useT();
  const { streamer } = useJobAccounts({ streamerId, destinations: [] });
  const remove = () => {
    waiting?.giveUp();
    removeAlert(id);
  };
  return (
    <li className="sv-job sv-unfinished-clip">
      <JobAvatar title={title} streamer={streamer} />
      <span className="sv-job-name">
        <b>{title}</b>
        <span className="sv-note">{waiting?.text ?? t(queueMessages.preparing)}</span>
      </span>
      {waiting && <RowButton icon="q-x" label={t(commonMessages.remove)} isDanger onClick={remove} />}
    </li>
  );
}

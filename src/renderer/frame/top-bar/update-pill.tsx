/*
 * Tells of an update in two steps: a plain note while it is available, then a button to restart
 * once it is ready. The note ignores renders; the button is held back by them and by clips that
 * are still on their way.
 */
import { useState } from 'react';
import { byStatus, useQueueJobs } from '../../stores/queue-mirror.ts';
import { useUpdateStatus } from '../../stores/status-mirrors.ts';
import { useT } from '../../words/use-t.ts';
import { useClipsOnTheirWay } from '../alert-store.ts';
import { topBarMessages } from './top-bar-messages.ts';

/** Offers the update that is ready; it waits for a render to end. */
export function UpdatePill() {
  const t = useT();
  const queue = useQueueJobs();
  const onTheirWay = useClipsOnTheirWay();
  const update = useUpdateStatus();
  const [restarting, setRestarting] = useState(false);
  if (update?.state === 'available') {
    return (
      <span role="status" className="update-pill" title={t(topBarMessages.updateAvailableDetail, update)}>
        {t(topBarMessages.updateAvailable)}
      </span>
    );
  }
  // A queue that is still null does not hold the button back by itself.
  const isRendering = onTheirWay.length > 0 || (queue && byStatus(queue, 'rendering').length > 0);
  if (update?.state !== 'ready' || update.required || isRendering) return null;
  const restart = async () => {
    setRestarting(true);
    // A failed call counts as a refused restart, so the button can be pressed again. After a true
    // answer it stays disabled, which prevents a second request.
    const restarts = await strovia.restartToUpdate().catch(() => false);
    if (!restarts) setRestarting(false);
  };
  return (
    <button
      type="button"
      className="btn sv-small update-pill"
      title={t(topBarMessages.updateReady, update)}
      disabled={restarting}
      onClick={restart}
    >
      {t(topBarMessages.restartToUpdate)}
    </button>
  );
}

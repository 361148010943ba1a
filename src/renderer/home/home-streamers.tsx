/*
 * Shows the user's streamers in two lists, live and others, or an invitation to add some when
 * there are none. Lists takes the accounts, sorts them by a live status that is held still while
 * the pointer moves over them, and renders them in steps. Removing edits the shared accounts and
 * leaves a toast whose undo puts the streamer back. The dialog for managing them is opened from
 * either state and belongs to the outer component, so it stays open when the last streamer goes.
 */
import './home-streamers.css';
import { useRef, useState } from 'react';
import type { AccountsDocument, Streamer } from '../../shared/accounts/accounts-document.ts';
import { bringBackStreamer, removeStreamer } from '../../shared/accounts/streamers.ts';
import { useFlip } from '../frame/avatars/use-flip.ts';
import { useClock } from '../frame/use-clock.ts';
import { editAccounts, useAccounts } from '../stores/accounts-mirror.ts';
import { useLiveCheck, useLiveStatus } from '../stores/live-status-mirror.ts';
import { ManageStreamersDialog } from '../streamers/manage-streamers-dialog.tsx';
import { ManageStreamersButton, NoStreamers } from '../streamers/no-streamers.tsx';
import { streamerMessages } from '../streamers/streamer-messages.ts';
import { useInSteps } from '../widgets/in-steps.tsx';
import { Toast, type ToastNote } from '../widgets/toast.tsx';
import { commonMessages } from '../words/common-messages.ts';
import { streamMessages } from '../words/stream-messages.ts';
import { useT } from '../words/use-t.ts';
import { HomeStreamer } from './home-streamer.tsx';
import { liveAndOthers } from './live-and-others.ts';
import { useSettled } from './use-settled.ts';

/** Who is live now, to be watched with a press, and the others. */
export function HomeStreamers() {
  const t = useT();
  const accounts = useAccounts();
  const [isManaging, setIsManaging] = useState(false);
  // Nothing is drawn until the accounts are there. The hooks stand above this return because React
  // needs them called in the same order on each render.
  if (!accounts) return null;
  const manage = () => setIsManaging(true);
  return (
    <>
      {accounts.streamers.length > 0 ? (
        <Lists accounts={accounts} onManage={manage} />
      ) : (
        <section className="sv-card" aria-label={t(streamerMessages.streamers)}>
          <NoStreamers onManage={manage} />
        </section>
      )}
      {isManaging && <ManageStreamersDialog onClose={() => setIsManaging(false)} />}
    </>
  );
}

/**
 * Expects at least one streamer; the parent shows NoStreamers for an empty list.
 */
function Lists({ accounts, onManage }: { accounts: AccountsDocument; onManage: () => void }) {
  const t = useT();
  const lists = useRef<HTMLElement>(null);
  const now = useClock(60_000);
  const status = useLiveStatus();
  const check = useLiveCheck();
  const [note, setNote] = useState<ToastNote | null>(null);
  // Status and check are held as one value, so the sorting never mixes the status of one moment
  // with the check of another.
  const { settled, isHeld, whileOver } = useSettled({ status, check });
  useFlip(lists, !isHeld);
  // The order comes from the held status but the streamers from the current accounts, so a removed
  // one leaves at once even while the pointer rests here.
  const { live, others, areKnown } = liveAndOthers(accounts.streamers, settled, t.language);
  // The lists grow in steps, while the number beside each heading is the full length.
  const shownLive = useInSteps(live, 40);
  const shownOthers = useInSteps(others, 60);

  const remove = ({ id, name }: Streamer) => {
    editAccounts((newest) => removeStreamer(newest, id));
    // The accounts captured here are those of the render in which remove was made, so they still
    // contain the streamer. The newest document is passed too, because it may have changed since
    // the removal.
    const bringBack = () => {
      editAccounts((newest) => bringBackStreamer(newest, accounts, id));
      setNote(null);
    };
    // There is one note at a time: a second removal replaces the first note, and with it the first
    // undo.
    setNote({
      key: Date.now(),
      text: t(streamerMessages.removed, { name }),
      undo: bringBack,
    });
  };
  // Rows read the current status, not the held one, so their details stay fresh while their places
  // don't change.
  const rows = (streamers: readonly Streamer[]) =>
    streamers.map((streamer) => (
      <HomeStreamer key={streamer.id} streamer={streamer} status={status?.[streamer.id]} now={now} onRemove={remove} />
    ));
  // Made once and placed in the first header there is: with the live list if somebody is live,
  // otherwise with the others. The offline note follows the same rule.
  const manageButton = <ManageStreamersButton onManage={onManage} />;
  return (
    <section ref={lists} className="sv-home-streamers" aria-label={t(streamerMessages.streamers)} {...whileOver}>
      {live.length > 0 && (
        <>
          <header>
            <h2>{t(commonMessages.live)}</h2>
            <span className="sv-tag">{live.length}</span>
            {check.offline && <p className="sv-note">{t(commonMessages.youreOffline)}</p>}
            {manageButton}
          </header>
          <ul className="sv-home-live">{rows(shownLive.shown)}</ul>
          {shownLive.end}
        </>
      )}
      {others.length > 0 && (
        <>
          <header>
            <h2>{t(areKnown ? streamMessages.offline : streamerMessages.streamers)}</h2>
            <span className="sv-tag">{others.length}</span>
            {check.offline && !live.length && <p className="sv-note">{t(commonMessages.youreOffline)}</p>}
            {!live.length && manageButton}
          </header>
          <ul className="sv-home-others">{rows(shownOthers.shown)}</ul>
          {shownOthers.end}
        </>
      )}
      {note && <Toast note={note} onDone={() => setNote(null)} />}
    </section>
  );
}

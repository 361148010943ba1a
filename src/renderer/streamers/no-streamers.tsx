/*
 * Draws the note for an empty list together with the button that leads to managing streamers. Both
 * components leave the opening to the caller's onManage and keep no state.
 */
import './no-streamers.css';
import { Icon } from '../widgets/icon.tsx';
import { useT } from '../words/use-t.ts';
import { streamerMessages } from './streamer-messages.ts';

/** Stands where streamers would be: the way to the first one. */
export function NoStreamers({ onManage }: { onManage: () => void }) {
  const t = useT();
  return (
    <div className="sv-clear sv-no-streamers">
      <Icon name="i-users" />
      <p className="sv-note">{t(streamerMessages.noneYet)}</p>
      <ManageStreamersButton isMain onManage={onManage} />
    </div>
  );
}

/**
 * Also usable by itself; isMain only changes the styling, not what a press does.
 */
export function ManageStreamersButton({ isMain = false, onManage }: { isMain?: boolean; onManage: () => void }) {
  const t = useT();
  return (
    <button type="button" className={isMain ? 'btn sv-main' : 'btn'} onClick={onManage}>
      <Icon name="i-users" />
      {t(streamerMessages.manageStreamers)}
    </button>
  );
}

import './home-streamers.css';
import { useState } from 'react';
import type { Streamer } from '../../shared/accounts/accounts-document.ts';
import { editAccounts, useAccounts } from '../stores/accounts-mirror.ts';
import { ManageStreamersDialog } from '../streamers/manage-streamers-dialog.tsx';
import { StreamerLine } from '../streamers/streamer-line.tsx';
import { streamerMessages } from '../streamers/streamer-messages.ts';
import { Icon } from '../widgets/icon.tsx';
import { useT } from '../words/use-t.ts';

const setFavourite = ({ id }: Streamer, favourite: boolean) =>
  editAccounts((accounts) => ({
    ...accounts,
    streamers: accounts.streamers.map((streamer) => (streamer.id === id ? { ...streamer, favourite } : streamer)),
  }));

/** The user's streamers, the favourites first. */
export function HomeStreamers() {
  const t = useT();
  const accounts = useAccounts();
  const [isManaging, setIsManaging] = useState(false);
  if (!accounts) return null;
  const streamers = accounts.streamers.toSorted((one, other) => Number(other.favourite) - Number(one.favourite));
  return (
    <section className="sv-home-streamers" aria-label={t(streamerMessages.streamers)}>
      <header>
        <h2>{t(streamerMessages.streamers)}</h2>
        {streamers.length > 0 && <span className="sv-tag">{streamers.length}</span>}
        <button type="button" className="btn" onClick={() => setIsManaging(true)}>
          <Icon name="i-users" />
          {t(streamerMessages.manageStreamers)}
        </button>
      </header>
      {streamers.length ? (
        <ul>
          {streamers.map((streamer) => (
            <li key={streamer.id} className="sv-card">
              <StreamerLine streamer={streamer}>
                <Star streamer={streamer} />
              </StreamerLine>
            </li>
          ))}
        </ul>
      ) : (
        <p className="sv-card sv-note sv-clear">
          <Icon name="i-users" />
          {t(streamerMessages.noneYet)}
        </p>
      )}
      {isManaging && <ManageStreamersDialog onClose={() => setIsManaging(false)} />}
    </section>
  );
}

function Star({ streamer }: { streamer: Streamer }) {
  const t = useT();
  const { name, favourite } = streamer;
  const label = t(favourite ? streamerMessages.removeFavourite : streamerMessages.addFavourite, { name });
  return (
    <button
      type="button"
      className="btn sv-quiet sv-icon sv-small"
      aria-pressed={favourite}
      aria-label={label}
      title={label}
      onClick={() => setFavourite(streamer, !favourite)}
    >
      <Icon name={favourite ? 'ph-star' : 'i-star'} />
    </button>
  );
}
